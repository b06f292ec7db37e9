namespace Hubbub.Engine.Objects;

/// <summary>Names for the 32 layers. A game defines its own once, before its first scene.</summary>
public static class Layers
{
    public const int Default = 0;

    private static readonly HostLocal<string?[]> Names = new(() =>
    {
        var names = new string?[32];
        names[Default] = "Default";
        return names;
    });

    public static void Define(int layer, string name) => Names.Value[layer] = name;

    /// <summary>The layer's number, or -1 for a name that nobody defined.</summary>
    public static int Find(string name) => Array.IndexOf(Names.Value, name);

    /// <summary>One bit for each named layer; unknown names add none.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Find(name) is >= 0 and var layer)
                mask |= 1 << layer;
        return mask;
    }
}
