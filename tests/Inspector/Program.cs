using Hubbub.Inspector;

// dotnet run --project tests/Inspector -- 08 03 10 66 B2 06 02 10 05
Console.Write(PacketInspector.Describe(string.Concat(args)));
