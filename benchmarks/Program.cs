// One row for each promise about speed and memory; words choose the rows whose names contain one of them.
var bench = new Bench(args);
TemplateRows.Run(bench);
DrawingRows.Run(bench);
RecordRows.Run(bench);
return bench.Missed == 0 ? 0 : 1;
