using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Physics;

namespace Hubbub.Workshop;

/// <summary>Where the player is before something is pressed.</summary>
/// <param name="Prepare">What has happened since the match began.</param>
/// <param name="Presses">Those that should do something there; none for all that can be pressed.</param>
/// <param name="NeedsAnswer">A blow that meets nothing is not enough there.</param>
/// <param name="Map">A row of the map table; without one, the mode's first.</param>
/// <param name="Screen">The popup that is open; only what is on it can be pressed.</param>
public sealed record PressPlace(
    int Mode,
    string Name,
    Action<Preview> Prepare,
    IReadOnlyList<string>? Presses = null,
    bool NeedsAnswer = false,
    string? Screen = null,
    int? Map = null
)
{
    private const string Strike = "key F",
        FirstPlace = "key Digit1",
        SecondSkill = "key E";

    private const int Sandwich = 3301;

    private const int SecondsToMeet = 20;
    private const float DistanceOfFight = 2.5f;

    private static readonly string[] Tools = ["mouse Left", "mouse Right", Strike, "key R", "key C", "key G"];

    /// <summary>In blocks, from the edge of a thing.</summary>
    private const float Arm = 0.7f;

    public override string ToString() => $"{Mode} \"{Name}\"";

    /// <summary>The first words of places that are alike.</summary>
    public static IReadOnlyList<string> Kinds { get; } = ["bag", "item", "skill", "weapon", "furniture", "thing"];

    /// <summary>All that there are in matches of that mode.</summary>
    public static List<PressPlace> ListAll(int mode)
    {
        if (mode == RoomMode.CUSTOM)
            return [.. Building];
        List<PressPlace> places;
        using (var preview = new Preview())
        {
            preview.EnterLobby(); // the tables come with it
            places = [.. Moments(mode), Bag(mode), .. Items(mode), .. Skills(mode), .. Weapons(mode)];
        }
        places.AddRange(Things(mode)); // these have previews of their own
        return places;
    }

    /// <summary>The hands that can press something there.</summary>
    public PressingHand[] Hands =>
        Screen != null ? [PressingHand.Pointer]
        : Presses != null ? [PressingHand.Desk]
        : Enum.GetValues<PressingHand>();

    /// <summary>That press is of interest there.</summary>
    public bool Offers(Press press) =>
        Presses?.Contains(press.Name) != false && (Screen == null || press.Name.StartsWith($"click {Screen}/", StringComparison.Ordinal));

    /// <summary>What the player may be in the middle of.</summary>
    public static IEnumerable<PressPlace> Moments(int mode) =>
        TwinMatch.Moments.Select(moment => new PressPlace(mode, moment.Key, moment.Value)).Append(new PressPlace(mode, "fight", MeetAFoe));

    /// <summary>Puts the player beside the first foe who comes, if any does.</summary>
    private static void MeetAFoe(Preview preview)
    {
        for (var waited = 0; waited < SecondsToMeet && !IsMet(); waited++)
            preview.Wait(1);

        static bool IsMet() =>
            MyPlayerUnit.Get() is { } me
            && Scene_Game
                .Get()!
                .units.Any(unit =>
                    !me.IsAllyWith(unit) && !unit.tunit.dead && Vector3.Distance(unit.position, me.position) < DistanceOfFight
                );
    }

    /// <summary>One place for each thing that the match's bag may hold.</summary>
    public static IEnumerable<PressPlace> Items(int mode) =>
        from row in ResourceManager.Get().items.Values.Where(static row => row.type == ResourceItem.Type.ITEM && row.usable).ToArray()
        orderby row.id
        select new PressPlace(mode, $"item {row.id}", preview => preview.Server.GiveGameItem(row.id), [FirstPlace]);

    /// <summary>With the bag open, and something in it.</summary>
    public static PressPlace Bag(int mode) =>
        new(
            mode,
            "bag",
            static preview =>
            {
                preview.Server.GiveGameItem(Sandwich);
                preview.Do("key:I");
            },
            Screen: nameof(Popup_Inventory)
        );

    /// <summary>One place for each skill that is good for something by itself, on the second button.</summary>
    public static IEnumerable<PressPlace> Skills(int mode) =>
        from row in ResourceManager
            .Get()
            .skills.Values.Where(static row => row.type != ResourceSkill.Type.PASSIVE && row.coolTime > 0)
            .ToArray()
        orderby row.id
        select new PressPlace(mode, $"skill {row.id}", preview => preview.Server.GiveSkill(row.id), [SecondSkill]);

    /// <summary>One place for each weapon, in the player's hand.</summary>
    public static IEnumerable<PressPlace> Weapons(int mode) =>
        from row in ResourceManager.Get().GetItemsByType(ResourceItem.Type.WEAPON).ToArray()
        orderby row.id
        select new PressPlace(mode, $"weapon {row.id}", preview => preview.Server.GiveWeapon(row.id), Tools);

    /// <summary>With something in a builder's hand.</summary>
    public static IEnumerable<PressPlace> Building { get; } =
    [
        new(RoomMode.CUSTOM, "the first block", static _ => { }),
        new(RoomMode.CUSTOM, "soil", static preview => preview.Do("key:Digit7,Soil,key:Digit2,key:Escape"), Tools),
        new(RoomMode.CUSTOM, "removing", static preview => preview.Do("key:Digit1,wait:0.2"), Tools),
        new(RoomMode.CUSTOM, "choosing furniture", static preview => preview.Do("key:H"), Screen: nameof(Popup_Furniture)),
        new(RoomMode.CUSTOM, "choosing blocks", static preview => preview.Do("key:Digit7"), Screen: nameof(Popup_CustomMode_Tiles)),
        .. Enumerable
            .Range(1, 5)
            .Select(static number => new PressPlace(
                RoomMode.CUSTOM,
                $"furniture {number}",
                preview => preview.Do($"key:H,prefabCell#{number}"),
                Tools
            )),
    ];

    /// <summary>One place before each thing on the mode's maps that a hand can reach.</summary>
    public static IEnumerable<PressPlace> Things(int mode)
    {
        foreach (var map in PreparedServer.MapsOf(mode))
        {
            using var preview = PressSurvey.Enter(new PressPlace(mode, "", static _ => { }, Map: map), PressingHand.Desk);
            foreach (var name in FindThings(preview).Select(static thing => thing.Name).ToArray())
                yield return new PressPlace(
                    mode,
                    $"thing {map} {name}",
                    shown => StandBefore(shown, name, side: 0),
                    [Strike],
                    NeedsAnswer: true,
                    Map: map
                );
        }
    }

    private static IEnumerable<(string Name, Collider Body)> FindThings(Preview preview)
    {
        var known = new Dictionary<string, int>();
        foreach (var body in preview.Host.Objects.FindAll<Collider>())
            if (body.GetComponent<IHitMark>() is { } mark && body.GetComponentInParent<MovableUnit>() == null)
            {
                var type = mark.GetType();
                var name = $"{type.Name} {type.GetField("key")?.GetValue(mark) ?? type.GetField("openFieldVarID")?.GetValue(mark)}";
                known[name] = known.GetValueOrDefault(name) + 1;
                yield return ($"{name}#{known[name]}", body);
            }
    }

    public static void StandBefore(Preview preview, string name, int side)
    {
        var body = FindThings(preview).First(thing => thing.Name == name).Body;
        var way = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, side * 90, 0));
        var extents = body.Bounds.Size / 2;
        var place = body.Bounds.Center - way * (MathF.Abs(Vector3.Dot(way, extents)) + Arm);
        place.Y = body.Bounds.Min.Y + 0.1f;
        MyPlayerUnit.Get()!.ClearState(place, way);
        Match.Scene!.observeCamera!.SetView(side * 90, Match.Scene.observeCamera.rotationXAxis);
    }
}
