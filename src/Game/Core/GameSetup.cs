using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Hosting;

namespace Hubbub.Game.Core;

/// <summary>What the engine has to be told about this game before its first scene.</summary>
public static class GameSetup
{
    public const string StartScene = "Scene_Login";

    public static IReadOnlyList<Assembly> ComponentAssemblies { get; } = [typeof(GameSetup).Assembly];

    public static void Prepare(Host host) =>
        host.Content.Checks.Add("Tables/", ".xml", (path, errors) => CheckTable(path, host.Content.ReadText(path)!, errors));

    private static void CheckTable(string path, string text, ContentErrors errors)
    {
        try
        {
            var rows = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!.Elements();
            foreach (var row in rows)
                if (row.Attribute("ID") == null)
                    errors.Add(path, ((IXmlLineInfo)row).LineNumber, $"this {row.Name} has no ID");
        }
        catch (XmlException exception) { errors.Add(path, exception.LineNumber, exception.Message); }
    }
}
