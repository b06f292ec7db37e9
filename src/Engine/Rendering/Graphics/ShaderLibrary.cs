using System.Text;
using System.Text.RegularExpressions;
using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Rendering.Graphics;

/// <summary>
/// Compiles the shaders under <c>content/Shaders</c>. One file holds both stages, kept apart by <c>#ifdef VERTEX</c> and
/// <c>#ifdef FRAGMENT</c>, and may <c>#include</c> others. A faulty one is reported once with file and line; what uses it stays invisible.
/// </summary>
internal sealed partial class ShaderLibrary(GraphicsDevice device, ContentLibrary content)
{
    private readonly Dictionary<(string, ShaderForm), ShaderProgram?> _programs = [];

    public ShaderProgram? Find(string name, ShaderForm form)
    {
        if (!_programs.TryGetValue((name, form), out var program))
            _programs[(name, form)] = program = Compile(name, HeadOf(form));
        return program;
    }

    private static string HeadOf(ShaderForm form) =>
        "#version 330 core\n"
        + (form.HasFlag(ShaderForm.Night) ? "#define NIGHT\n" : "")
        + (form.HasFlag(ShaderForm.HardShadows) ? "#define HARD_SHADOWS\n" : "")
        + (form.HasFlag(ShaderForm.Open) ? "#define OPEN\n" : "");

    private ShaderProgram? Compile(string name, string head)
    {
        var files = new List<string>();
        try
        {
            var text = Read(name + ".glsl", files);
            return new ShaderProgram(device, head + "#define VERTEX\n" + text, head + "#define FRAGMENT\n" + text);
        }
        catch (ShaderException exception)
        {
            // Drivers name a file by its number: 2:17(5) or 2(17).
            var reasons = PlaceInFile()
                .Replace(exception.Message.Trim(), match =>
                    int.Parse(match.Groups["file"].Value) is var file && file < files.Count
                        ? $"{files[file]}({match.Groups["line"].Value})"
                        : match.Value
                );
            Log.Error($"The shader '{name}' does not compile:\n{reasons}");
            return null;
        }
    }

    private string Read(string file, List<string> files)
    {
        var path = "Shaders/" + file;
        if (files.Contains(path))
            return "";
        var text = content.ReadText(path) ?? throw new ShaderException($"There is no file '{path}' in the content folders.");

        var number = files.Count;
        files.Add(path);
        var whole = new StringBuilder().Append($"#line 1 {number}\n");
        var line = 0;
        foreach (var part in text.Split('\n'))
        {
            line++;
            if (Include().Match(part) is { Success: true } include)
                whole.Append(Read(include.Groups["file"].Value, files)).Append($"#line {line + 1} {number}\n");
            else
                whole.Append(part).Append('\n');
        }
        return whole.ToString();
    }

    [GeneratedRegex("""^\s*#include\s+"(?<file>[^"]+)"\s*$""")]
    private static partial Regex Include();

    [GeneratedRegex(@"^(?<file>\d+)[:(](?<line>\d+)(\(\d+\)|\))?", RegexOptions.Multiline)]
    private static partial Regex PlaceInFile();
}

/// <summary>What a shader is compiled for.</summary>
[Flags]
internal enum ShaderForm
{
    Day = 0,

    /// <summary>There are lamps, stars or a moon: <c>#ifdef NIGHT</c> is what only they need.</summary>
    Night = 1,

    /// <summary><c>#ifdef HARD_SHADOWS</c>: their edges may be a little harder, so that a slow machine has less to do.</summary>
    HardShadows = 2,

    /// <summary><c>#ifdef OPEN</c>: only a part is drawn. See <see cref="Kept"/>.</summary>
    Open = 4,
}
