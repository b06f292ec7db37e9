using System.IO.Enumeration;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Core;

/// <summary>
/// Finds the model behind a picture that the game asks for by name, such as "Units/Modes/mode_1.png". The file Pictures.txt has a line for
/// each: the name, in which * and ? stand for anything, and the model.
/// </summary>
internal sealed class PictureBook
{
    public const string File = "Pictures.txt";

    private static readonly HostLocal<PictureBook> Singleton = new(() => new PictureBook());

    private readonly List<(string Name, string Model, int Line)> _lines = [];

    private PictureBook()
    {
        Read();
        Host.Current.Content.Changed += Read;
    }

    public static PictureBook Get() => Singleton.Value;

    /// <summary>None when no line fits. The first one that does counts.</summary>
    public Sprite? Find(string name)
    {
        name = Path.ChangeExtension(name, null);
        var model = _lines.Find(line => FileSystemName.MatchesSimpleExpression(line.Name, name)).Model;
        return model == null ? null : Host.Current.Renderer.Pictures.Get(model.Replace("*", Path.GetFileName(name)));
    }

    public void Check(string path, ContentErrors errors)
    {
        foreach (var (name, model, line) in _lines)
            if (!model.Contains('*') && Host.Current.Renderer.Pictures.Get(model) == null)
                errors.Add(path, line, $"{name}: there is no model '{model}'");
    }

    private void Read()
    {
        _lines.Clear();
        foreach (var (i, line) in (Host.Current.Content.ReadText(File) ?? "").Split('\n').Index())
            if (line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries) is [var name, var model] && name[0] != '#')
                _lines.Add((name, model, i + 1));
    }
}
