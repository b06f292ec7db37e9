/*
 * Decides which scripted letter a letterbox gets next, and when. The table holds the letters in
 * the order of sending, and all progress lives in the box: how many were written, and when the
 * last one was. NextFor compares these with the time, moves the box on and hands the line to its
 * caller, who has to deliver it.
 */
using Hubbub.LocalServer.Topics;

namespace Hubbub.LocalServer.Post;

/// <summary>What the people of the town write: a welcome, something soon after, and then a letter a day.</summary>
internal static class Townspeople
{
    private const int Gold = -1, Soul = -4, SecondsToSecond = 120, SecondsOfDay = 86_400;
    private const int RiceBall = 3102, Cone = 51004, Button = 61001, Feather = 61004, Soup = 33000, Dye = 58000;

    /// <summary>
    /// The count in a box is an index into this table, so moving or inserting a line changes what
    /// boxes in use get next. The first two come once and the rest repeat, which needs at least
    /// three lines.
    /// </summary>
    private static readonly Line[] Letters =
    [
        new("", new("Welcome to Hubbub Square! Here is something to start with. Please do not feed it to the pigeons.",
            "와글와글 광장에 온 걸 환영해요! 작은 선물이에요. 비둘기에게 주지는 마세요.",
            "わいわい広場へようこそ！ささやかなプレゼントです。ハトにはあげないでね。"), Gold, 500),
        new("Mina", new("I made too many rice balls. They fly very well.", "주먹밥을 너무 많이 만들었어. 아주 잘 날아가.",
            "おにぎりを作りすぎちゃった。よく飛ぶよ。"), RiceBall, 1),
        new("Bao", new("You look like somebody who runs a lot. Lunch is on me!", "많이 뛰어다니는 것 같던데요. 점심은 제가 살게요!",
            "よく走っていますね。お昼はおごります！"), Gold, 300),
        new("Grub", new("Found this. Not food. You have it.", "주웠다. 먹는 거 아니다. 너 가져.", "ひろった。たべものじゃない。あげる。"), Button, 3),
        new("Juno", new("Somebody painted the fountain. There is some left.", "누가 분수에 색칠을 했어요. 물감이 좀 남았네요.",
            "だれかが噴水にペンキをぬりました。少しあまっています。"), Dye, 1),
        new("Otto", new("The traffic light went home early. Here is its hat.", "신호등이 일찍 퇴근했어요. 모자를 두고 갔네요.",
            "信号機が早退しました。帽子だけ残っています。"), Cone, 1),
        new("Mari", new("One of the pigeons lost this. It says you may keep it.", "비둘기가 흘린 거예요. 가져도 된대요.",
            "ハトの落とし物です。もらっていいそうです。"), Feather, 2),
        new("", new("You are still here! That makes us happy, and generous.", "아직 여기 있네요! 기뻐서 한턱낼게요.",
            "まだいてくれましたね！うれしいので、おごります。"), Soul, 5),
        new("Bao", new("The soup of the day is the soup of yesterday. It got better.", "오늘의 수프는 어제의 수프예요. 더 맛있어졌어요.",
            "本日のスープは昨日のスープです。おいしくなりました。"), Soup, 1),
    ];

    /// <summary>The next letter, if it is time for it. After the last one the daily ones begin again.</summary>
    public static Line? NextFor(Letterbox box, double now)
    {
        // From the third letter on, day numbers are compared, not 24 hours: after one written at
        // second 86,399 the next is due at 86,400. Days without a call are not made up for.
        var isDue = box.Written switch
        {
            0 => true,
            1 => now >= box.WrittenAt + SecondsToSecond,
            _ => (int)(now / SecondsOfDay) > (int)(box.WrittenAt / SecondsOfDay),
        };
        if (!isDue) return null;
        // With nine letters, counts 0 to 8 are the index itself. Then 9 gives 2 + 7 % 7 = 2, 15
        // gives 8, and 16 gives 2 again.
        var next = box.Written < Letters.Length ? box.Written : 2 + (box.Written - 2) % (Letters.Length - 2);
        (box.Written, box.WrittenAt) = (box.Written + 1, now);
        return Letters[next];
    }

    internal sealed record Line(string Sender, Text Words, int Item, int Count);
}
