Console.WriteLine("Hubbub server");
