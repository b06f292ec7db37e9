/*
 * Joins its arguments into one frame, so the bytes may be given with blanks between.
 */
using Hubbub.Inspector;

try
{
    Console.Write(PacketInspector.Describe(string.Concat(args)));
    return 0;
}
catch (FormatException)
{
    Console.Error.WriteLine("Inspector takes the bytes of a frame in hexadecimal digits: 08 03 10 66 B2 06 02 10 05");
    return 2;
}
