/*
 * Gives a test a running host over a content folder that it can fill with a few chained calls. The
 * constructor writes the empty tables and then starts the host; a test adds its own files with
 * Table, Strings or Write and calls Load to have them read. The loaded data is reached through the
 * game's static Get methods as well as through the result of Load.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Tests.Data;

/// <summary>A host whose content has every table, empty unless the test filled it.</summary>
internal sealed class DataWorld : IDisposable
{
    private readonly TestContent _content = new();

    public DataWorld(string locale = "en")
    {
        foreach (
            var table in new[]
            {
                "Units",
                "Items",
                "Tiles",
                "Maps",
                "MapObjects",
                "Buffs",
                "Skills",
                "PVEPlayerData",
                "Sounds",
                "Achievements",
                "GameData",
            }
        )
            Table(table, "");
        // Built after the tables are written, which works because Table and Write touch just the
        // folder and not Host.
        Host = new TestHost(
            new HostOptions
            {
                ContentRoots = [_content.Folder],
                Desktop = new HeadlessDesktop { Locale = locale },
            }
        );
    }

    public TestHost Host { get; }

    public DataWorld Table(string name, string rows) => Write($"Tables/{name}.xml", $"<{name}>\n{rows}\n</{name}>");

    public DataWorld Strings(string strings) => Write("Strings/Test.xml", $"<Strings>\n{strings}\n</Strings>");

    public DataWorld Write(string path, string text)
    {
        _content.Write(path, text);
        return this;
    }

    /// <summary>Reads everything again, as the start-up does.</summary>
    public ResourceManager Load()
    {
        // The rescan comes first, so that the strings and the tables are both read from the files
        // as they are now.
        Host.Host.Content.Rescan();
        Localizer.Get().Initialize();
        ResourceManager.Get().Reload();
        return ResourceManager.Get();
    }

    public void Dispose()
    {
        // The host has the folder as its content root, so it is closed before the folder.
        Host.Dispose();
        _content.Dispose();
    }
}
