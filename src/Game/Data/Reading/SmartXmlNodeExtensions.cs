namespace Hubbub.Game.Data;

/// <summary>Values of an element whose names the code knows. Table rows are read by their properties instead.</summary>
public static class SmartXmlNodeExtensions
{
    /// <exception cref="FormatException">It is there, but is not what the type needs.</exception>
    public static T GetAttribute<T>(this SmartXmlNode node, string name, T fallback) =>
        node.GetAttributeText(name) is { } text ? DataValue.Parse<T>(text) : fallback;

    /// <exception cref="FormatException">It is there, but is not what the type needs.</exception>
    public static T GetChild<T>(this SmartXmlNode node, string name, T fallback) =>
        node.GetChild(name) is { Text: not "" } child ? DataValue.Parse<T>(child.Text) : fallback;
}
