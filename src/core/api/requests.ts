import { logger } from "../log";
import { dropAlert, prepareAlert } from "../page/notices";
import type { StartConfig } from "../session/host";
import type { FailureCallback, ReplyCallback, ServerRequest } from "../session/server-messages";
import { session } from "../session/session";
import { readFlag } from "../tools/flags";
import { hasOwn, isPlainMap, type PlainMap } from "../tools/own-entries";
import { configOfStart } from "./start-configuration";

/** Servlets and request types of the insights server. Hosts use these names too. */
export const urls = {
  INSIGHTS_SERVLET: "/insights/",
  STORY_SERVLET: "/story/",
  EXECUTE_SERVLET: "/execute",
  SERVICE_SERVLET: "/service/",
  INIT_QUORVANE: "initQuorvane",
  GET_INSIGHTS: "getInsights",
  GET_INBOX_INSIGHTS: "getInboxInsights",
  GENERATE_INSIGHTS: "generateInsights",
  GET_INSIGHT_RATINGS: "getInsightRating",
  UPDATE_INSIGHT_RATINGS: "updateInsightRating",
  UPDATE_INSIGHT_FEEDBACK: "updateInsightFeedback",
  GET_INSIGHT_STORY: "getInsightStory",
  GET_INSIGHT_DETAILS: "getInsightDetails",
  GET_INSIGHT_STORY_DATA: "getInsightStoryData",
  GET_INSIGHT_STORY_DEFINITION: "getInsightStoryDefinition",
  GET_INSIGHT_STORY_TEXTS: "getInsightStoryTexts",
  GET_STORY_QUERY_DATA: "getStoryQueryData",
  GET_MESSAGE_HISTORY: "messageHistory",
  CALL_QUORVANE_API: "callQuorvaneAPI",
  GET_BUDGETS_CATEGORIES: "getBudgetsCategories",
  SET_BUDGETS_CATEGORIES: "setBudgetSettings",
};

/** A type of request, and how its argument is sent. */
export interface RequestRow {
  type: string;
  /** The field of the request that holds the argument. Without it, the argument is a map, and is the request itself. */
  field?: string;
  /** The argument is checked, but not sent. */
  isNotSent?: boolean;
  /** The request goes to the servlet of stories. */
  isForStory?: boolean;
  /** Nothing waits for the reply, and some apps never send one. */
  isOneWay?: boolean;
  /** Keys that the map must have. */
  required?: readonly string[];
  /** For the error message: the arguments, where they differ from the required keys. */
  usage?: string;
}

const storyIds = ["id", "insightId"];

const rows = {
  getInboxInsights: { type: urls.GET_INBOX_INSIGHTS, field: "bankInfo" },
  generateInsights: { type: urls.GENERATE_INSIGHTS, field: "bankInfo" },
  getInsightStory: { type: urls.GET_INSIGHT_STORY, required: storyIds, isForStory: true },
  getInsightDetails: { type: urls.GET_INSIGHT_DETAILS, required: ["insightId"], usage: "userId, insightId" },
  getInsightStoryData: { type: urls.GET_INSIGHT_STORY_DATA, required: storyIds, isNotSent: true },
  getInsightStoryDefinition: { type: urls.GET_INSIGHT_STORY_DEFINITION, required: storyIds, isNotSent: true },
  getInsightStoryTexts: { type: urls.GET_INSIGHT_STORY_TEXTS, required: storyIds, isNotSent: true },
  getInsightMessages: { type: urls.GET_MESSAGE_HISTORY, isNotSent: true },
  getInsightRating: { type: urls.GET_INSIGHT_RATINGS, required: ["id"] },
  updateInsightRating: { type: urls.UPDATE_INSIGHT_RATINGS, required: ["id", "rating"], isOneWay: true },
  updateInsightFeedback: {
    type: urls.UPDATE_INSIGHT_FEEDBACK,
    required: ["id"],
    usage: "id, rating",
    isOneWay: true,
  },
  getQueryData: { type: urls.GET_STORY_QUERY_DATA, required: ["queryName", "queryParams"], isForStory: true },
  setBudgetSettings: { type: urls.SET_BUDGETS_CATEGORIES, field: "settings" },
} satisfies Record<string, RequestRow>;

export type RequestOperation<Argument = unknown> = (
  argument: Argument,
  onSuccess?: ReplyCallback,
  onFailure?: FailureCallback,
) => void;

type RequestOperations = {
  [name in keyof typeof rows]: RequestOperation<
    (typeof rows)[name] extends { field: string } ? unknown : PlainMap
  >;
} & {
  /** Only in builds whose profile adds it. */
  updateUserDataAssets?: RequestOperation;
};

function compose(name: string, row: RequestRow, argument: unknown): ServerRequest {
  const { type, field, required = [], usage = required.join(", ") } = row;
  if (field) return { type, [field]: argument };
  // Hosts expect the type to be added to their own map.
  const request = Object.assign(row.isNotSent ? {} : Object(argument), { type });
  if (row.isForStory && !session.config.useServiceServlet) request.servletName = urls.STORY_SERVLET;
  if (required.some((key) => !hasOwn(argument, key))) throw `quorvane.${name}(): Usage: ${name}(${usage})`;
  return request;
}

function send(
  postData: ServerRequest,
  onSuccess?: ReplyCallback,
  onFailure?: FailureCallback,
  { omitCommonFields = false, isOneWay = false } = {},
) {
  if (!session.pserverProxy) throw new Error(`quorvane: '${postData.type}' was requested before startWidget`);
  session.pserverProxy.getData({ postData, isAwaited: !isOneWay }, onSuccess, onFailure, omitCommonFields);
}

/** An operation for each row, by the row's name. */
export function createRequestOperations(added: Record<string, RequestRow>): Record<string, RequestOperation> {
  const operations = Object.entries(added).map(([name, row]): [string, RequestOperation] => [
    name,
    (argument, onSuccess, onFailure) => send(compose(name, row, argument), onSuccess, onFailure, row),
  ]);
  return Object.fromEntries(operations);
}

/** Replaces each value of the body, at any depth, whose key is also in the configuration. */
function fillBody(body: object, config: StartConfig): PlainMap {
  const filled = Object.entries(body).map(([key, value]) => {
    if (value === null || isPlainMap(value)) return [key, fillBody(value ?? {}, config)];
    return [key, hasOwn(config, key) ? config[key] : value];
  });
  return Object.fromEntries(filled);
}

/** The answers on cards, by the bodies of their requests. */
const answers = new WeakMap<object, { question: string; onRefusal?: () => void }>();

/**
 * The host gets the answer with its action, and sends it. The next answer to the same question removes the alert about a
 * refused one. If the host sends a copy, neither is noticed.
 */
export function watchAnswer(apiBody: unknown, question: string, onRefusal?: () => void) {
  if (isPlainMap(apiBody)) answers.set(apiBody, { question, onRefusal });
}

export const requests = {
  ...(createRequestOperations(rows) as RequestOperations),

  initQuorvane(onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    const { mode, predefinedFile, isPredefined } = session.config;
    send({ type: urls.INIT_QUORVANE, mode, predefinedFile, isPredefined }, onSuccess, onFailure);
  },

  getInsights(
    bankInfo: unknown,
    onSuccess?: ReplyCallback,
    onFailure?: FailureCallback,
    autoGenerate?: unknown,
  ) {
    const request: ServerRequest = { type: urls.GET_INSIGHTS, bankInfo };
    if (autoGenerate != null) request.autoGenerate = autoGenerate;
    send(request, onSuccess, onFailure);
  },

  getBudgetsCategories(onSuccess?: ReplyCallback, onFailure?: FailureCallback) {
    send({ type: urls.GET_BUDGETS_CATEGORIES }, onSuccess, onFailure);
  },

  /** Sends a request that a story defines. Without `start`, its body is filled from the latest start. */
  callQuorvaneAPI(apiName: string, apiBody: object, start?: StartConfig) {
    if (!apiName || !apiBody) throw "apiName or apiBody is not defined";
    const request = { ...fillBody(apiBody, start ? configOfStart(start) : session.config), type: apiName };
    const { question: change = JSON.stringify(request), onRefusal } = answers.get(apiBody) ?? {};
    const alertNotSaved = prepareAlert();
    dropAlert(change);
    send(
      request,
      (reply) => logger.debug(`CallQuorvaneAPI success: ${JSON.stringify(reply)}`),
      (error) => {
        const { message, statusMessage, ok, status } = Object(error);
        logger.debug(`CallQuorvaneAPI failed: ${message ?? statusMessage}`);
        // Cards and stories have already thanked for the answer. Banks confirm it in words of their own, or not at all.
        if (readFlag(ok) !== false && !(Number(status) >= 400)) return;
        alertNotSaved(change);
        onRefusal?.();
      },
      { omitCommonFields: true, isOneWay: true },
    );
  },
};
