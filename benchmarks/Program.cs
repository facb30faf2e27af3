var bench = new Bench(args);
TemplateRows.Run(bench);
RecordRows.Run(bench);
