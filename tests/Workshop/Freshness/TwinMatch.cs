using System.Globalization;
using Hubbub.Engine.Input;
using Hubbub.Engine.Services;

namespace Hubbub.Workshop;

/// <summary>
/// A match is after a lost connection what it would be without the loss. So it is played twice, the same way: once the connection is lost and
/// comes back, once it holds. Meanwhile the world stands still, but the player's account does not.
/// </summary>
public static class TwinMatch
{
    private const float SecondsToCatchUp = 3,
        LongestReturn = 20,
        LongestWait = 90;

    /// <summary>In hide and seek, until the seekers set out, and until a hider who was found may join them.</summary>
    private const float SecondsToHide = 36,
        SecondsOfBlindfold = 14;

    /// <summary>From the result to its music.</summary>
    private const float SecondsUntilMusic = 4;

    /// <summary>How long the rules stand there when a match has begun.</summary>
    private const float SecondsToRead = 10;

    /// <summary>How much farther a clock or a dial may be after the player was away, in seconds and as a part of the dial.</summary>
    private const double SecondsOfSlack = 4,
        ShareOfSlack = 0.1;

    /// <summary>What a player may be in the middle of when the connection is lost.</summary>
    public static IReadOnlyDictionary<string, Action<Preview>> Moments { get; } =
        new Dictionary<string, Action<Preview>>
        {
            ["running"] = static _ => { },
            ["on the other side"] = static preview =>
            {
                var mode = Room.Get()!.mode;
                if (mode == RoomMode.HIDEANDSEEK)
                    preview.Wait(SecondsToHide);
                if (mode != RoomMode.JUMP) // nobody changes sides there
                    preview.Server.ChangeSides();
                if (mode == RoomMode.HIDEANDSEEK)
                    preview.Wait(SecondsOfBlindfold);
            },
            ["fallen"] = static preview => preview.Server.KnockOut(),
            ["looking on"] = static preview => preview.Server.Observe(true),
            ["with a buff"] = static preview => preview.Server.GiveBuff(BuffIDs.PVE_ATTACK_UP),
            ["after a skill"] = static preview => PressKeys(preview, Key.F, Key.Q, Key.E),
            ["a zombie for a while"] = static preview =>
            {
                if (!preview.Server.FillZombieGauge())
                    return;
                MyPlayerUnit.Get()!.SetZombieGauge(MyPlayerUnit.MAX_ZOMBIE_GAUGE);
                PressKeys(preview, Key.Z);
            },
        };

    /// <summary>The same moments, and those when the match is over.</summary>
    public static IReadOnlyDictionary<string, Action<Preview>> MomentsToTheResult { get; } =
        new Dictionary<string, Action<Preview>>(Moments) { ["at the result"] = EndMatch, ["in the next match"] = BeginNextMatch };

    /// <summary>The connections that may be lost.</summary>
    public static IReadOnlyDictionary<string, int?> Losses { get; } =
        new Dictionary<string, int?> { ["the world lost"] = PreparedServer.WorldPort, ["both servers lost"] = null };

    /// <param name="moments">Some of <see cref="MomentsToTheResult"/>, each tried on its own.</param>
    public static IEnumerable<StalePage> FindLosses(int mode, IReadOnlyDictionary<string, Action<Preview>> moments)
    {
        foreach (var (moment, begin) in moments)
        {
            var steady = Play(mode, begin, static _ => { });
            foreach (var (loss, port) in Losses)
            {
                var returned = Play(mode, begin, preview => preview.Server.Network.Break(port));
                List<string> changes =
                [
                    .. returned.Values.ChangesTo(steady.Values),
                    .. WithoutRestless([.. returned.Screen.ChangesTo(steady.Screen)]),
                ];
                if (changes.Count > 0)
                    yield return new StalePage($"match {mode}", moment, loss, changes);
            }
        }
    }

    private static void EndMatch(Preview preview)
    {
        if (Room.Get()!.timer <= 0)
            return; // it has no end
        PreparedServer.EndTime(preview.Server.Server, Room.Get()!.id);
        preview.Test.StepUntil(static () => Popup_GameResult.Open != null, "the result was there");
        preview.Wait(SecondsUntilMusic);
    }

    /// <summary>Goes on to the next match, where the room has one.</summary>
    public static void BeginNextMatch(Preview preview)
    {
        EndMatch(preview);
        if (
            Popup_GameResult.Open is not { } result
            || preview.Server.Server.Hall.FindOf(preview.Server.Player) is { Match.HasNoNextMatch: true }
        )
            return;
        result.OnOK();
        preview.Test.StepUntil(static () => Room.Get()!.isIdle, "the player was back in the waiting room");
        Scene_Game.Get()!.StartGame();
        preview.Test.StepUntil(static () => Room.Get()!.state == Room.State.FINAL_READY, "the next match was near", LongestWait);
        preview.Settle();
        Popup_Slot.Get()?.On_Slot1();
        preview.Test.StepUntil(static () => Room.Get()!.state == Room.State.PLAYING, "the next match had begun", LongestWait);
        preview.Wait(SecondsToRead);
        Room.Get()!.myTRoomPlayer.@private = null; // only the last result was about it
    }

    private static (ValueReading Values, ScreenReading Screen) Play(int mode, Action<Preview> begin, Action<Preview> interrupt)
    {
        using var preview = new Preview();
        Preferences.Set("AutoAttack", 0); // it would go on with the next blow
        preview.EnterMatch(new RoomChoice(mode));
        preview.Test.StepUntil(static () => Scene_Game.Get()!.panelGameUI.ActiveInHierarchy, "the match had begun", LongestWait);
        FriendManager.Get().GetFriends(); // as if the player had looked at them
        preview.Test.StepSeconds(ServerPushes.SecondsToTrustASignIn);
        Popup_Slot.Get()?.On_Slot1(); // or chance would choose
        preview.Settle();
        begin(preview);
        preview.Test.StepSeconds(1);
        preview.IsTimeStopped = true;
        preview.Settle(); // what is under way still arrives
        interrupt(preview);
        foreach (var happen in ServerPushes.OfTheAccount)
            happen(preview);
        preview.Test.Step();
        preview.Test.StepUntil(IsBack, "the player was back", LongestReturn);
        preview.Server.TellScore(); // which comes now and then
        preview.Wait(SecondsToCatchUp);
        GameManager.Get().GetPopup<Popup_Pause>()?.Hide(); // who comes back to the kitchen finds it paused
        preview.Wait(SecondsToCatchUp);
        var values = ValueReading.Take();
        return (values, FreshLook.ReadAtRest(preview, Scene_Game.Get()!.GameObject));
    }

    private static bool IsBack() =>
        WorldClient.Get().signedIn && EdgeClient.Get().signedIn && Scene_Game.Get() is { mapRoot: not null } && MyPlayerUnit.Get() != null;

    private static void PressKeys(Preview preview, params Key[] keys)
    {
        foreach (var key in keys)
            preview.Test.Press(key);
    }

    /// <summary>Leaves out what only lies in another order, and what runs by itself and is nearly as far.</summary>
    public static IEnumerable<string> WithoutRestless(List<string> lines) =>
        lines.Where(line =>
            !lines.Exists(other => other[0] != line[0] && (other[1..] == line[1..] || IsNear(Measure(line), Measure(other))))
        );

    private static bool IsNear(double? one, double? other) => Math.Abs(one - other ?? double.MaxValue) < 1;

    /// <summary>How far a clock or a dial is, as a multiple of what may differ.</summary>
    private static double? Measure(string line) =>
        line.Split('"') is [_, var text, _] && TimeSpan.TryParseExact(text, @"m\:ss", CultureInfo.InvariantCulture, out var clock)
            ? clock.TotalSeconds / SecondsOfSlack
        : line.Split(" sweep over ") is [_, var amount] ? double.Parse(amount, CultureInfo.InvariantCulture) / ShareOfSlack
        : null;
}
