/** Names by language code. Short names have "-short" after the code. */
export type NameTable = Readonly<Record<string, readonly string[]>>;

/** Language codes come from servers, so a code such as "constructor" must not find anything. */
const nameTable = (names: NameTable): NameTable => Object.assign(Object.create(null), names);

/**
 * The index starts at 0, so 1 is added: with "월" the first entry is "1월" and the last is "12월".
 */
const numberedMonths = (word: string) => Array.from({ length: 12 }, (_, index) => `${index + 1}${word}`);
/**
 * Written out because the months use Chinese numerals, which numberedMonths can't produce. The
 * full and the short key share this one array, so a change to it shows under both.
 */
const chineseMonths = "一月 二月 三月 四月 五月 六月 七月 八月 九月 十月 十一月 十二月".split(" ");
const koreanMonths = numberedMonths("월");
const japaneseMonths = numberedMonths("月");

/**
 * Each list starts with January, because monthName uses getMonth(), 0 to 11, as the index. A full
 * list and its "-short" list must keep the same order: for "Feb22", nthDate finds "feb" at index 1
 * of the short names and reads "February" at index 1 of the full ones. No name may contain a
 * space, since split would cut it in two and shift the later months. Without a "-short" list,
 * monthName falls back to English short names, and nthDate returns the label unchanged.
 */
export const monthNames = nameTable({
  en: "January February March April May June July August September October November December".split(" "),
  "en-short": "Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec".split(" "),
  he: "ינואר פברואר מרץ אפריל מאי יוני יולי אוגוסט ספטמבר אוקטובר נובמבר דצמבר".split(" "),
  "he-short": "ינו' פבר' מרץ אפר' מאי יונ' יול' אוג' ספט' אוק' נוב' דצמ'".split(" "),
  es: "enero febrero marzo abril mayo junio julio agosto septiembre octubre noviembre diciembre".split(" "),
  "es-short": "Ene Feb Mar Abr May Jun Jul Ago Sep Oct Nov Dic".split(" "),
  fr: "Janvier Février Mars Avril Mai Juin Juillet Août Septembre Octobre Novembre Décembre".split(" "),
  "fr-short": "Jan Fév Mar Avr Mai Jun Jul Aoû Sep Oct Nov Déc".split(" "),
  th: "มกราคม กุมภาพันธ์ มีนาคม เมษายน พฤษภาคม มิถุนายน กรกฎาคม สิงหาคม กันยายน ตุลาคม พฤศจิกายน ธันวาคม".split(" "),
  "th-short": "ม.ค. ก.พ. มี.ค. เม.ย. พ.ค. มิ.ย. ก.ค. ส.ค. ก.ย. ต.ค. พ.ย. ธ.ค.".split(" "),
  de: "Januar Februar März April Mai Juni Juli August September Oktober November Dezember".split(" "),
  "de-short": "Jan. Feb. März Apr. Mai Jun. Jul. Aug. Sept. Okt. Nov. Dez.".split(" "),
  zh: chineseMonths,
  "zh-short": chineseMonths,
  ko: koreanMonths,
  "ko-short": koreanMonths,
  ja: japaneseMonths,
  "ja-short": japaneseMonths,
});

/** All lists start with Sunday. */
export const weekDays = nameTable({
  en: "Sunday Monday Tuesday Wednesday Thursday Friday Saturday".split(" "),
  "en-short": "Sun Mon Tue Wed Thu Fri Sat".split(" "),
  he: "ראשון שני שלישי רביעי חמישי שישי שבת".split(" "),
  es: "Domingo Lunes Martes Miércoles Jueves Viernes Sábado".split(" "),
  de: "Sonntag Montag Dienstag Mittwoch Donnerstag Freitag Samstag".split(" "),
  fr: "dimanche lundi mardi mercredi jeudi vendredi samedi".split(" "),
  zh: "星期日 星期一 星期二 星期三 星期四 星期五 星期六".split(" "),
  "zh-short": "周日 周一 周二 周三 周四 周五 周六".split(" "),
  ko: "일요일 월요일 화요일 수요일 목요일 금요일 토요일".split(" "),
  "ko-short": "일 월 화 수 목 금 토".split(" "),
  ja: "日曜日 月曜日 火曜日 水曜日 木曜日 金曜日 土曜日".split(" "),
  "ja-short": "日 月 火 水 木 金 土".split(" "),
});
