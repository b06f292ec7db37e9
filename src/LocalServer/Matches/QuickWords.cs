namespace Hubbub.LocalServer.Matches;

/// <summary>Players send quick words as a command and a number. Everybody gets them written out, in the own language.</summary>
internal static class QuickWords
{
    /// <summary>The text of such a command; null for any other line.</summary>
    public static Text? Find(string line, int mode)
    {
        var lights = mode == RoomMode.NEW_ESCAPE ? "NewEscape_" : "";
        return line.Split(' ') switch
        {
            [_, var number] when !int.TryParse(number, out _) => null,
            ["/macro", var number] => Text.Find($"ChatMacro_{lights}{number}"),
            ["/zmacro", var number] => Text.Find($"ChatMacro_{lights}Zombie_{number}"),
            ["/smacro", var number] => Text.Find($"ChatMacro_Story_{number}"),
            _ => null,
        };
    }
}
