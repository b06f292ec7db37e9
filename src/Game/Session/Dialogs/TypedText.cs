using System.Globalization;
using System.Text.RegularExpressions;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>
/// A message as it looks letter by letter. What is still to come is there but unseen, so that no word jumps to another line.
/// </summary>
public static partial class TypedText
{
    public const float SecondsPerLetter = 0.02f;

    private const float FadeSeconds = 0.2f;

    private const string Unseen = "<color=#00000000>",
        End = "</color>";

    /// <summary>Types a message into a label, which appears meanwhile.</summary>
    public static IEnumerator<Wait?> TypeInto(Text label, string message, float secondsPerLetter = SecondsPerLetter)
    {
        label.Rich = true;
        label.Text = message;
        label.Alpha = 0;
        label.TweenAlpha(1, FadeSeconds);
        var untilNext = 0f;
        foreach (var typed in Of(message))
        {
            label.Text = typed;
            for (untilNext += secondsPerLetter; untilNext > 0; untilNext -= Time.Delta)
                yield return null; // a long frame is worth several letters
        }
    }

    public static IEnumerable<string> Of(string message)
    {
        for (var at = SkipMarks(message, 0); at < message.Length; )
        {
            var typed = at + StringInfo.GetNextTextElementLength(message, at);
            at = SkipMarks(message, typed);
            yield return at == message.Length ? message : message[..typed] + Unseen + ColorMarks().Replace(message[typed..], "") + End;
        }
    }

    /// <summary>Marks that are taken out of the letters still to come: a colour would make those visible.</summary>
    [GeneratedRegex("</?color[^>]*>", RegexOptions.IgnoreCase)]
    private static partial Regex ColorMarks();

    /// <summary>Where the next letter is: marks take no time.</summary>
    private static int SkipMarks(string message, int at)
    {
        while (at < message.Length && RichText.MarkLength(message, at) is > 0 and var mark)
            at += mark;
        return at;
    }
}
