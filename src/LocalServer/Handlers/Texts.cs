using network;

namespace Hubbub.LocalServer.Handlers;

/// <summary>A sentence that the player reads as it comes from the server.</summary>
internal sealed record Text(string English, string Korean, string Japanese)
{
    public string In(string language) =>
        language switch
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
    public static readonly Text NotReady = new(
        "Not yet. Try again in {0} s.",
        "아직이에요. {0}초 뒤에 다시 해 봐요.",
        "まだです。あと{0}秒まって。"
    );
    public static readonly Text BagFull = new(
        "Your bag is full. Have a snack!",
        "가방이 꽉 찼어요. 간식 시간!",
        "バッグがいっぱい。おやつにしよう！"
    );
    public static readonly Text NameTaken = new(
        "Somebody already has this name.",
        "이미 사용 중인 이름입니다.",
        "この名前はすでに使われています。"
    );
    public static readonly Text NotYours = new("This is not in your bag any more.", "가방에 더 이상 없어요.", "もうバッグにありません。");
    public static readonly Text NoGold = new(
        "Not enough gold. The piggy bank says sorry.",
        "골드가 모자라요. 저금통이 미안하대요.",
        "ゴールドがたりません。貯金箱もしょんぼり。"
    );
    public static readonly Text NoSouls = new(
        "Not enough souls. They are shy today.",
        "소울이 모자라요. 오늘은 수줍나 봐요.",
        "ソウルがたりません。今日は人見知りのようです。"
    );
}

/// <summary>Why a request comes to nothing, for the client and for the player.</summary>
internal sealed record Refusal(int Status, Text Reason)
{
    public static readonly Refusal NotYours = new(-32, Texts.NotYours),
        NoGold = new(-12, Texts.NoGold),
        NoSouls = new(-2, Texts.NoSouls),
        NoName = new(-1, Texts.NoName),
        NameTooLong = new(-21, Texts.NameTooLong),
        NameTaken = new(-24, Texts.NameTaken),
        TextTooLong =
            new(
                -13,
                new(
                    "This is too long. Nobody would read it all.",
                    "너무 길어요. 아무도 끝까지 안 읽어요.",
                    "長すぎます。だれも最後まで読みません。"
                )
            ),
        Nobody = new(-8, new("Nobody here is called that.", "그런 사람은 없어요.", "そんな人はいません。"));

    /// <summary>An answer that says how a request went.</summary>
    public static T Answer<T>(Refusal? refusal, Player player)
        where T : Message, IReply, new() => new() { status = refusal?.Status ?? 0, message = refusal?.Reason.In(player.Language) ?? "" };
}
