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
        var texts = Directory
            .EnumerateFiles(Path.Combine(TestContent.Shipped, "Strings"), "*.xml", SearchOption.AllDirectories)
            .SelectMany(File.ReadLines)
            .Where(line => Regex.IsMatch(line, $"_{language}\">.*({others})"));
        Assert.Empty(texts);
    }
}
