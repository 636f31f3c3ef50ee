import html2canvas from "html2canvas";
import { jsPDF } from "jspdf";
import { setPrintLibraries } from "#core";

setPrintLibraries({ html2canvas, jsPDF });
