using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;

namespace Hubbub.Game.Tests.Content;

public sealed class WordingTests
{
    /// <summary>Spellings that all other texts have in another way, and what is rude to a player.</summary>
    [Theory]
    [InlineData("Korean", "당신|EXP")] // nobody is called that; 경험치
    [InlineData("Japanese", "はなれ|もちこた|捕ま|EXP|とびら|つづけ|もどる|なげる|かべ|にふれ|分か")] // 離れ, 持ちこた, つかま, 経験値, 扉, 続け, 戻る, 投げる, 壁, に触れ, わか
    [InlineData("Japanese", @"\{\d\}つ")] // 個, for it may be 0 or 10
    [InlineData("Japanese", "1回復")] // 一度復活 or 1ずつ回復: 1 and 回 are read together, or 回 and 復
    [InlineData("Korean", "물기")] // 무는 and 물리다: it means moisture, too
    public void AWordIsWrittenInOneWay(string language, string others)
    {
        Assert.DoesNotContain(ReadTexts(), line => Regex.IsMatch(line, $"_{language}\">.*({others})"));
    }

    /// <summary>A line may break at a plain space.</summary>
    [Fact]
    public void ANumberStaysWithItsUnit()
    {
        Assert.DoesNotContain(ReadTexts(), static line => Regex.IsMatch(line, @"(\{\d\}|\d) (s|m|min|kg|km)\b"));
    }

    /// <summary>Players would read the key. Some are put together of a part and a number.</summary>
    [Theory]
    [InlineData("Hubbub.Game", "^(Alert(?!LoginAs)[A-Z]|Games_|System_|World_)")] // what the sign-in says comes with the code
    [InlineData("Hubbub.LocalServer", "^Server_")]
    public void NoTextThatTheCodeNamesIsMissing(string assembly, string keys)
    {
        var known = ReadTexts().Select(static line => Regex.Match(line, "Key=\"([^\"]+)\"").Groups[1].Value).ToArray();
        Assert.DoesNotContain(ReadWords(Assembly.Load(assembly).Location), word =>
            Regex.IsMatch(word, keys) && !Array.Exists(known, key => key.StartsWith(word, StringComparison.Ordinal))
        );
    }

    private static IEnumerable<string> ReadTexts() =>
        Directory
            .EnumerateFiles(Path.Combine(TestContent.Shipped, "Strings"), "*.xml", SearchOption.AllDirectories)
            .SelectMany(File.ReadLines);

    private static IEnumerable<string> ReadWords(string program)
    {
        using var file = new PEReader(File.OpenRead(program));
        var code = file.GetMetadataReader();
        for (var word = MetadataTokens.UserStringHandle(1); !word.IsNil; word = code.GetNextHandle(word))
            yield return code.GetUserString(word);
    }
}
