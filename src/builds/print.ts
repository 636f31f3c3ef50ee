import "./no-foreign-fonts";
import { snapdom } from "@zumer/snapdom";
import { jsPDF } from "jspdf";
import { setPrintLibraries } from "#core";

setPrintLibraries({ snapdom, jsPDF });
