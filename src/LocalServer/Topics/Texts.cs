/*
 * Holds the server's sentences in three languages; callers pick a Text from Texts and get the
 * player's wording through In.
 */
namespace Hubbub.LocalServer.Topics;

/// <summary>A sentence that the player reads as it comes from the server.</summary>
internal sealed record Text(string English, string Korean, string Japanese)
{
    /// <summary>
    /// Matches the exact, case-sensitive language name; anything else falls back to English.
    /// </summary>
    public string In(string language) => language switch
    {
        "Korean" => Korean,
        "Japanese" => Japanese,
        _ => English,
    };
}

internal static class Texts
{
    public static readonly Text SignInFirst = new("Please sign in again.", "다시 로그인해 주세요.", "もう一度ログインしてください。");
    public static readonly Text HasName = new("You already have a name.", "이미 이름이 있습니다.", "すでに名前があります。");
    public static readonly Text NoName = new("Please choose a name.", "이름을 정해 주세요.", "名前を決めてください。");
    public static readonly Text NameTooLong = new("This name is too long.", "이름이 너무 깁니다.", "名前が長すぎます。");
    /// <summary>
    /// In returns {0} unfilled, so the caller has to format the seconds in; each translation must
    /// keep the placeholder.
    /// </summary>
    public static readonly Text NotReady = new("Not yet. Try again in {0} s.", "아직이에요. {0}초 뒤에 다시 해 봐요.", "まだです。あと{0}秒まって。");
    public static readonly Text NameTaken = new("Somebody already has this name.", "이미 사용 중인 이름입니다.", "この名前はすでに使われています。");
}
