using System.Collections;
using System.Numerics;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Objects;
using network;

namespace Hubbub.Workshop;

/// <summary>What the client knows of the player and of the match, value by value, whether a screen shows it or not.</summary>
public sealed class ValueReading
{
    /// <summary>
    /// How far numbers that run by themselves may differ, in their own unit: a lost connection costs the frames until it is back.
    /// </summary>
    private const double Slack = 3;

    /// <summary>Values that say how the client got here, and not how things are.</summary>
    private static readonly HashSet<string> Passing =
    [
        nameof(Component.GameObject),
        nameof(MyPlayer.tclan), // only a screen of the clan asks for it
        nameof(MyPlayer.isNewToEdge), // a new connection has signed in anew
        nameof(TRoom.stateTimer), // of the time when the record was sent
    ];

    private readonly SortedDictionary<string, object> _values = new(StringComparer.Ordinal);

    /// <summary>Reads the values in the running match.</summary>
    public static ValueReading Take()
    {
        var reading = new ValueReading();
        reading.ReadParts("player", MyPlayer.Get());
        reading.ReadParts("wallet", MyPlayer.Get()?.wallet);
        reading.ReadParts("room", Room.Get());
        reading.ReadParts("mode", Room.Get()?.modeManager);
        reading.ReadParts("unit", MyPlayerUnit.Get());
        var friends = FriendManager.Get();
        foreach (
            var (name, players) in (ReadOnlySpan<(string, List<TPlayer>)>)
                [("friends", friends.friends), ("followers", friends.followers), ("followings", friends.followings)]
        )
            reading.Read(name, string.Join(", ", players.Select(static player => player.@public?.name).Order()));
        reading.Read("news of friends", friends.badgeNewFriends);
        reading.ReadParts("chats", ChatManager.Get());
        reading.Read("briefing", GameManager.Get().GetPopup<Popup_Briefing>()?.text.Text);
        reading.Read("music", Music.Current);
        reading.Read("clock", EdgeClient.Get().ServerTimeAndPause);
        return reading;
    }

    public IEnumerable<string> ChangesTo(ValueReading other) =>
        from name in _values.Keys.Union(other._values.Keys)
        let values = (Mine: _values.GetValueOrDefault(name), Its: other._values.GetValueOrDefault(name))
        where !IsSame(values.Mine, values.Its)
        select $"{name} is {values.Mine ?? "none"} instead of {values.Its ?? "none"}";

    private static bool IsSame(object? one, object? other) =>
        (one, other) switch
        {
            (double mine, double its) => Math.Abs(Math.Max(0, mine) - Math.Max(0, its)) < Slack, // what has run out goes on
            (Vector3 mine, Vector3 its) => Vector3.Distance(mine, its) < Slack,
            _ => Equals(one, other),
        };

    private void Read(string name, object? value)
    {
        switch (value)
        {
            case string or bool or Enum or int or uint or long or ulong or Vector3:
                _values[name] = value;
                break;
            case float or double:
                _values[name] = Convert.ToDouble(value, null);
                break;
            case Message:
                ReadParts(name, value);
                break;
            case IEnumerable many and not byte[]:
                foreach (var (place, each) in many.Cast<object?>().Index())
                    Read($"{name}[{place}]", each);
                break;
        }
    }

    private void ReadParts(string name, object? whole)
    {
        foreach (var property in whole?.GetType().GetProperties() ?? [])
            if (property.GetMethod is { IsStatic: false } && property.GetIndexParameters().Length == 0 && !Passing.Contains(property.Name))
                Read($"{name}.{property.Name}", property.GetValue(whole));
    }
}
