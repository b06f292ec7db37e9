/*
 * Picks the next letter that is due for a mailbox, together with the present in it. NextFor
 * returns at most one letter a call, so letters due at the same time come out over several calls,
 * in the order of its checks: the four weeks' letter, then the neighbour's if today's letter has
 * gone out, else today's. The state between calls lives in the Mailbox, which is changed before
 * the letter is returned: whoever asks has to deliver it, as it does not come again.
 */
namespace Hubbub.LocalServer.Bots;

/// <summary>
/// What the bots write. Each day on which a player is here brings a letter with the present of the calendar: the next one when
/// he came yesterday, too, else the first again. On his very first day a neighbour writes as well.
/// </summary>
internal static class MailBots
{
    /// <summary>
    /// Presents and FourWeeks are looked up as items whose Content holds one portion for each day,
    /// in order. RiceBall goes straight into a portion.
    /// </summary>
    private const int Presents = 9001,
        FourWeeks = 9003,
        RiceBall = 3102,
        SecondsToNeighbour = 120;

    private static readonly Line Welcome =
            new(
                "",
                new(
                    "Welcome to Hubbub Square! Here is something to start with. Please do not feed it to the pigeons.",
                    "와글와글 광장에 온 걸 환영해요! 작은 선물이에요. 비둘기에게 주지는 마세요.",
                    "わいわい広場へようこそ！ささやかなプレゼントです。ハトにはあげないでね。"
                )
            ),
        Neighbour =
            new(
                "Mina",
                new(
                    "I made too many rice balls. They fly very well.",
                    "주먹밥을 너무 많이 만들었어. 아주 잘 날아가.",
                    "おにぎりを作りすぎちゃった。よく飛ぶよ。"
                )
            ),
        Resident =
            new(
                "",
                new(
                    "Four weeks without a gap! The pigeons think that you live here. So do we.",
                    "4주 동안 하루도 안 빠졌어요! 비둘기들은 여기 사는 줄 알아요. 우리도요.",
                    "4週間、一日も休まず！ハトはきみをここの住人だと思っています。わたしたちも。"
                )
            );

    /// <summary>They know what lies in the envelope.</summary>
    private static readonly Line[] Days =
    [
        new(
            "",
            new(
                "You are here! Have some gold for breakfast.",
                "왔군요! 아침으로 골드 좀 드세요.",
                "来ましたね！朝ごはんにゴールドをどうぞ。"
            )
        ),
        new(
            "Bao",
            new(
                "The soup of the day is the soup of yesterday. It got better.",
                "오늘의 수프는 어제의 수프예요. 더 맛있어졌어요.",
                "本日のスープは昨日のスープです。おいしくなりました。"
            )
        ),
        new("Grub", new("Found this. Not food. You have it.", "주웠다. 먹는 거 아니다. 너 가져.", "ひろった。たべものじゃない。あげる。")),
        new(
            "Mina",
            new(
                "Rice balls again. I cannot stop. Help.",
                "또 주먹밥이야. 멈출 수가 없어. 살려 줘.",
                "またおにぎり。止まらないの。たすけて。"
            )
        ),
        new(
            "Juno",
            new(
                "Somebody threw coins into the fountain. The fountain says no, thank you.",
                "누가 분수에 동전을 던졌어요. 분수가 사양한대요.",
                "だれかが噴水にコインを投げました。噴水は「けっこうです」と。"
            )
        ),
        new(
            "",
            new(
                "Six days in a row! That makes us happy, and generous.",
                "엿새 연속이에요! 기뻐서 한턱낼게요.",
                "6日連続です！うれしいので、おごります。"
            )
        ),
        new(
            "Otto",
            new(
                "A duck left this hat. It has another one.",
                "오리가 두고 간 모자예요. 오리는 하나 더 있대요.",
                "アヒルの忘れ物の帽子です。もうひとつ持っているそうです。"
            )
        ),
    ];

    /// <summary>The next letter with what lies in it, if it is time for one.</summary>
    public static (Line Line, Portion Present)? NextFor(Mailbox box, DateTime now)
    {
        // Has to be read before LastDay is overwritten below, or nobody would count as new.
        var (today, isNew) = (Calendar.DayOf(now), box.LastDay == 0);
        // Set along with a day's letter, so this one follows on the next call. LastDay stays as it
        // is, and a new day still gets its own letter after it.
        if (box.HasFourWeeks)
        {
            box.HasFourWeeks = false;
            return (Resident, Item.Find(FourWeeks)!.Content[^1]);
        }
        if (box.LastDay == today)
        {
            // If the day changes before this is due, the new day's letter goes first and the
            // neighbour's waits.
            if (box.NeighbourAt is not { } at || now < at)
                return null;
            box.NeighbourAt = null;
            return (Neighbour, new Portion(RiceBall, 1, Days: -1, Percent: 100));
        }
        var (isInRow, fourWeeks) = (box.LastDay == today - 1, Item.Find(FourWeeks)!.Content.Count);
        // Runs from 1 to 7 and round again: after day 7, 7 % 7 + 1 gives 1. Any gap also leads
        // back to 1.
        box.DaysInRow = isInRow ? box.DaysInRow % Days.Length + 1 : 1;
        box.DaysInFourWeeks = isInRow ? box.DaysInFourWeeks % fourWeeks + 1 : 1;
        box.HasFourWeeks = box.DaysInFourWeeks == fourWeeks;
        box.LastDay = today;
        if (isNew)
            box.NeighbourAt = now.AddSeconds(SecondsToNeighbour);
        // On the first day only the words differ; the present is that of day 1. Content needs an
        // entry for each of Days, in the same order, since one index serves both.
        return (isNew ? Welcome : Days[box.DaysInRow - 1], Item.Find(Presents)!.Content[box.DaysInRow - 1]);
    }

    internal sealed record Line(string Sender, Text Words);
}
