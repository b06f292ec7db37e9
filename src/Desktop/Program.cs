Console.WriteLine("Hubbub");
