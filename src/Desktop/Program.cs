Console.WriteLine("Fernwick Fair");
