/** The fields that hosts use in templates, with one entry in every list. */
export const templateContext = {
  id: "7",
  class: "own",
  index: 2,
  txt: "Text",
  text: "Text",
  title: "Title",
  url: "Food",
  alt: "Food",
  texts: { aboutTxt: "About", loading: "Loading" },
  baseUrl: "/pictures",
  localBaseUrl: "/pictures",
  assetDirectory: "icons",
  assetExtension: "svg",
  config: { renderBoxIcons: true, indicatorType: "mtd-5" },

  // Answers, accounts, entities, text boxes and rows with a link
  options: [
    {
      id: "first",
      text: "Text",
      text2: "More",
      label: "Label",
      label1: "One",
      label2: "Two",
      value: "$9",
      image: "Food",
      icon: "food",
      name: "Main",
      accountNumber: "*12",
      accountType: "savings",
      action: "go",
      buttonLabel: "Open",
      buttonLink: true,
      entityTitle: "Gym",
      answerTxt: "Yes",
      txt1: "Title",
      txt2: "About",
    },
  ],

  // Charts
  direction: "vertical",
  mode: "in",
  isSeries: false,
  series: [
    {
      category: 4,
      displayLabel: "Apr",
      accLabel: "April",
      selected: true,
      value: 900,
      label: "$900",
      mode: "In",
      indicator: 400,
      indicatorDisplay: true,
    },
  ],
  categories: ["Apr"],
  indicatorLegend: "So far",
  staticTexts: { text1: "Money in", text1Mode: "in", text2: "Money out", text2Mode: "out" },

  // Tables and lists
  columns: [{ width: 6 }],
  rows: [{ id: "a1", transaction: "Corner", date: "05/01", amount: "$5" }],
  tableObject: [{ txId: "a1", txName: "Corner", txIcon: "food", txAmount: "$5" }],
  transactionData: { category: "food", date: "05/01", amount: "$5" },

  // Calendars
  numOfWeeks: 1,
  allDays: [{ time: 1, dayItem: "01", class: ["quorv-bold"] }],
  weekDays: [{ dayName: "Sunday", shortDayName: "S" }],
  accessibilityTexts: { accessibilityCalendarTitle: "Calendar" },

  // Quizzes
  questionText: "Why?",
  answers: [{ val: "1", txt: "Yes" }],
  pageNumber: "1/2",
  sumCounter: "1",
  sumTotal: "2",

  // Dialogs, the inbox and budgets
  btn: [{ diaogBtn: "Next", actionBtn: "continue", showBtn: true }],
  tabs: [{ id: "all", text: "All", accText: "All, 1 insight", count: 1 }],
  insights: [{ id: 1 }],
  budgetKey: "food",
  budgetKeyDisplayName: "Food",
  budgetAmount: 90,
  assetConfig: { baseUrl: "/pictures", assetDirectory: "icons", assetExtension: "svg" },
};
