using System.Globalization;
using System.Text;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Hosting;

/// <param name="Name">With its dashes, as in --scene.</param>
/// <param name="Value">What follows it, as the help calls it; none for a switch.</param>
public sealed record CommandOption(string Name, string? Value, string Help)
{
    /// <summary>The scene that it begins with, unless another is named.</summary>
    public string? Scene { get; init; }

    /// <summary>Another program passes it, among words that mean nothing here: beside it those are skipped.</summary>
    public bool IsFromProgram { get; init; }

    /// <summary>The help lists it first, apart from the options for developers and operators.</summary>
    public bool IsForPlayers { get; init; }

    /// <summary>Another name for it, as in -h.</summary>
    public string? ShortName { get; init; }

    /// <summary>All that its value may be, where that is known beforehand.</summary>
    public IReadOnlyList<string>? Choices { get; init; }
}

/// <summary>Something on the command line is wrong. The message says what, and what would be right.</summary>
public sealed class CommandLineException(string message) : Exception(message);

/// <summary>What the program was started with.</summary>
public sealed class CommandLine
{
    private readonly Dictionary<string, string> _given = [];

    /// <exception cref="CommandLineException">An option is unknown, or lacks its value.</exception>
    public CommandLine(IReadOnlyList<CommandOption> options, IReadOnlyList<string> words)
    {
        words = [.. words.SelectMany(SplitName)];
        var skipsUnknown = options.Any(option => option.IsFromProgram && words.Contains(option.Name));
        for (var i = 0; i < words.Count; i++)
        {
            if (options.FirstOrDefault(known => known.Name == words[i] || known.ShortName == words[i]) is not { } option)
            {
                if (skipsUnknown)
                    continue;
                throw Unknown(words[i], options);
            }
            Scene ??= option.Scene;
            if (option.Value == null)
                _given[option.Name] = "";
            else if (++i < words.Count && !words[i].StartsWith("--", StringComparison.Ordinal))
                _given[option.Name] = words[i];
            else
                throw new CommandLineException($"{option.Name} needs a value: {option.Name} {option.Value}.");
            if (option.Choices != null)
                _given[option.Name] = Choice(option.Name, option.Choices)!;
        }

        // --size=1280x720 says the same as --size 1280x720.
        string[] SplitName(string word) =>
            word.Split('=', 2) is [var name, var value] && options.Any(option => option.Name == name) ? [name, value] : [word];
    }

    /// <summary>Where one of the given options leads.</summary>
    public string? Scene { get; }

    public string? this[string option] => _given.GetValueOrDefault(option);

    public bool Has(string option) => _given.ContainsKey(option);

    /// <summary>One of the known names as it is written there, whatever the case it was given in; null without the option.</summary>
    public string? Choice(string option, IEnumerable<string> known)
    {
        if (this[option] is not { } name)
            return null;
        return known.FirstOrDefault(other => other.Equals(name, StringComparison.OrdinalIgnoreCase))
            ?? throw new CommandLineException(
                $"{option} does not know '{name}'. It takes one of these:\n  {string.Join("\n  ", known.DefaultIfEmpty("none"))}"
            );
    }

    public float Seconds(string option, float otherwise)
    {
        if (this[option] is not { } text)
            return otherwise;
        return float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && seconds is >= 0 and < 3600
            ? seconds
            : throw new CommandLineException($"{option} needs a number of seconds, not '{text}'.");
    }

    public Size Size(string option, Size otherwise)
    {
        if (this[option] is not { } text)
            return otherwise;
        return
            text.Split('x') is [var left, var right]
            && int.TryParse(left, out var width)
            && int.TryParse(right, out var height)
            && width is > 0 and <= 8192
            && height is > 0 and <= 8192
            ? new Size(width, height)
            : throw new CommandLineException($"{option} needs a width and a height such as 1280x720, not '{text}'.");
    }

    public static string Help(IReadOnlyList<CommandOption> options)
    {
        var width = options.Max(option => Usage(option).Length);
        var help = new StringBuilder();
        foreach (var group in options.GroupBy(option => option.IsForPlayers).OrderByDescending(group => group.Key))
        {
            help.AppendLine().AppendLine(group.Key ? "For players:" : "For developers and those who run a server:");
            foreach (var option in group)
                help.AppendLine($"  {Usage(option).PadRight(width)}  {option.Help}");
        }
        return help.ToString();
    }

    private static string Usage(CommandOption option)
    {
        var names = option.ShortName == null ? option.Name : $"{option.ShortName}, {option.Name}";
        return option.Value == null ? names : $"{names} {option.Value}";
    }

    private static CommandLineException Unknown(string word, IReadOnlyList<CommandOption> options)
    {
        var near = NearestName.Find(word, options.Select(option => option.Name));
        var hint = near == null ? "." : $"; did you mean {near}?";
        return new CommandLineException($"There is no option '{word}'{hint} --help lists them all.");
    }
}
