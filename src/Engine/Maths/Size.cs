/*
 * Pairs whole-number sides; one side of zero or less makes it empty.
 */
namespace Hubbub.Engine.Maths;

public readonly record struct Size(int Width, int Height)
{
    public bool IsEmpty => Width <= 0 || Height <= 0;

    public override string ToString() => $"{Width}x{Height}";
}
