// What the reference pickers show, each a paged list of one kind of reference data, and the event by which each answers.
interface Reference {
  title: string
  /**
   * Has to be spelled out, as it can't be derived from the entry's key: `DeptRef` answers by
   * `dddd`, `CityRef` by `city`. No two entries share one, even where they ask the same path.
   */
  event: string
  path: string
  /** Row members of the code and the name, if not `<stem>Code` and `<stem>Name`. */
  stem: string
  /**
   * Only `ProductNumberRef` sets it, to the same word as its stem.
   */
  name?: string
  /** A further member that is answered. */
  also?: string
  /** Has no search. */
  unsearched?: true
  /** Chooses several. */
  several?: true
  /** A member of the document's header that it depends on. */
  needs?: string
  /** Members of the line that it is asked with. */
  ofLine?: string[]
}

/**
 * Lacks an event, so it is no full `Reference` until an entry spreads it and adds its own.
 */
const departments = { title: '部门', path: '/admin/getHelpDepartmentConditionfilter', stem: 'Dept' }
const people = { title: '人员', path: '/admin/getHelpPersonConditionfilter', stem: 'Person' }
/**
 * The path must come after the spread, or that of `people` would win; title and stem stay those of
 * `people`.
 */
const payees = { ...people, path: '/admin/getHelpBXPersonConditionfilter' }
const projects = { title: '项目', path: '/admin/getHelpProjectConditionfilter', stem: 'Project' }
/**
 * Spread into two entries: one chooses a single sort, the other several and without a search.
 */
const sorts = { title: '货品分类', path: '/admin/getHelpMaterialSortMultiple', stem: 'MaterialSort' }

/**
 * `satisfies` checks the entries but keeps their literal keys, from which `PickerStem` is made.
 * `MaterialSortRefs` ends in `Refs`, so it gives no stem there. A `needs` here names the parameter
 * that the server is asked with; a control's own `needs` only changes which header member supplies
 * its value.
 */
const table = {
  ApplyDeptRef: { ...departments, event: 'ApplyDept' },
  ApplyPersonRef: { ...people, event: 'ApplyPerson' },
  BXDutyPersonRef: { ...payees, event: 'BXDutyPer' },
  BXPersonRef: { ...payees, event: 'BXpepe' },
  BaccRef: { title: '往来单位', event: 'Bacc', path: '/admin/getBaccConditionfilter', stem: 'Bacc' },
  CityRef: { title: '城市', event: 'city', path: '/admin/getHelpCityNameConditionfilter', stem: 'City' },
  CostCenterRef: { title: '成本中心', event: 'CostCenter', path: '/admin/getCostCenterConditionfilter', stem: 'CostCenter' },
  CostObjectRef: { title: '成本对象', event: 'CostObject', path: '/admin/getCostObjectConditionfilter', stem: 'CostObject' },
  CountermanRef: { ...people, event: 'Counterman' },
  DeptRef: { ...departments, event: 'dddd' },
  DutyDeptRef: { ...departments, event: 'DutyDept' },
  DutyPersonRef: { ...people, event: 'DutyPer' },
  LocationRef: {
    title: '货位',
    event: 'Location',
    path: '/admin/getLocation_Help',
    stem: 'Location',
    unsearched: true,
    needs: 'WareHouseCode',
  },
  MaterialRef: { title: '货品', event: 'Material', path: '/admin/getHelpMaterial_Multiple', stem: 'Material' },
  MaterialSortRef: { ...sorts, event: 'MaterialSort' },
  MaterialSortRefs: { ...sorts, event: 'lllls', unsearched: true, several: true },
  PersonRef: { ...people, event: 'pepe' },
  PersonSubRef: { ...people, event: 'PerSub' },
  ProcessRef: { title: '工序', event: 'Process', path: '/admin/getHelpProcessConditionfilter', stem: 'Process' },
  ProductNumberRef: {
    title: '批号',
    event: 'ProductNumber',
    path: '/admin/getProductNumber_Help',
    stem: 'ProductNumber',
    name: 'ProductNumber',
    unsearched: true,
    ofLine: ['MatInCode'],
  },
  ProjectRef: { ...projects, event: 'prpr' },
  ProjectSubRef: { ...projects, event: 'ProjectSub' },
  ReimburseItemRef: {
    title: '报销项目',
    event: 'rrrr',
    path: '/admin/getHelpReimburseItemConditionfilter',
    stem: 'ReimburseItem',
  },
  ResourceRef: { title: '资源', event: 'Resource', path: '/help/getHelpResourceHelp', stem: 'Resource', also: 'CapacityCode' },
  SupplierRef: { title: '供应商', event: 'Supplier', path: '/admin/getSupplierConditionfilter', stem: 'Bacc' },
  TrafficRef: { title: '交通工具', event: 'Traffic', path: '/admin/getHelpTrafficTypeConditionfilter', stem: 'TrafficType' },
  TrafficUnitRef: {
    title: '承运单位',
    event: 'TrafficUnit',
    path: '/admin/getHelpTrafficUnitConditionfilter',
    stem: 'TrafficUnit',
  },
} satisfies Record<string, Reference>

/**
 * Widened to plain string keys because `sourceOf` builds its key at run time: a picker whose
 * `from` is `Location` finds `LocationRef`, and thereby depends on `WareHouseCode`. An unknown key
 * yields undefined in spite of the type; `sourceOf` turns that into an empty object, which leaves
 * only the control's own `needs`.
 */
export const references: Record<string, Reference> = table
/** `Dept` for `DeptRef`. */
export type PickerStem = keyof typeof table extends infer Name ? (Name extends `${infer Stem}Ref` ? Stem : never) : never
