// Prints one row for each promise about speed and memory. Arguments choose the rows whose names contain one of them.
NativeHeap.KeepSmall();
if (args is [StartRows.BareWindow]) return StartRows.ShowBareWindow();
if (args is [HourRows.Hour, var size]) return HourRows.Play(size);
Log.Least = LogLevel.Warning;
var bench = new Bench(args);
TemplateRows.Run(bench);
DrawingRows.Run(bench);
RecordRows.Run(bench);
LevelRows.Run(bench);
PlayRows.Run(bench);
MergeRows.Run(bench);
FrameRows.Run(bench);
IdleRows.Run(bench);
StartRows.Run(bench);
HourRows.Run(bench);
ContestRows.Run(bench);
ServerRows.Run(bench);
return bench.Missed == 0 ? 0 : 1;
