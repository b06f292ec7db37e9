using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Wherever players walk and look, they see themselves, what is before them, and what they would run against.</summary>
public sealed class SightTests
{
    private const int Places = 40,
        ViewsOfPlace = 4;

    /// <summary>Degrees between two views: never the same way twice.</summary>
    internal const float Turn = 137.5f;

    /// <summary>Of the picture, by all that is nearer than the player and higher than a step. A wall may cover more while one walks along it.</summary>
    private const float LargestCover = 0.25f,
        LargestCoverWithWalls = 0.65f;

    /// <summary>Of the player. One sees faintly through a bell that can be rung.</summary>
    private const float LargestHidden = 0.6f;

    /// <summary>Of the picture, by something that one sees through.</summary>
    private const float LargestHaze = 0.25f;

    /// <summary>Of the picture, by the bare ground in a house that is cut open.</summary>
    private const float LargestSliced = 0.06f;

    /// <summary>Of the picture, by the crown of a tree over the player.</summary>
    private const float LargestOverhead = 0.04f;

    /// <summary>The same by one beside the player or right ahead.</summary>
    private const float LargestCrown = 0.18f;

    /// <summary>Of the picture, by what is left of narrow things, such as a trunk without its crown.</summary>
    private const float LargestStumps = 0.03f;

    /// <summary>
    /// There gardens keep people away from them, and one looks over a temple. A house that stands alone opens while somebody leans on it.
    /// </summary>
    private static readonly string[] MapsWithClosedHouses = ["town", "market", "park", "lesson", "temple"];

    /// <summary>Degrees down.</summary>
    private static readonly float[] Pitches = [5, 12, 25];

    internal static float PitchOf(int view) => Pitches[view % Pitches.Length];

    public static TheoryData<string> Maps => [.. PlayedMaps.All, .. PlayedMaps.Built];

    [Theory]
    [MemberData(nameof(Maps))]
    public void NothingInTheWayIsInvisibleAndNothingCoversThePlayer(string map)
    {
        using var survey = new SightSurvey(map);
        if (survey.IsFromAbove)
            return;
        var views = survey.Choose(Places).Concat(survey.FindLowLedges()).SelectMany(static place => Enumerable.Repeat(place, ViewsOfPlace));
        var found = new List<string>();
        var seen = 0;
        foreach (
            var (place, heading) in views
                .Select(static (place, view) => (place, view * Turn % 360))
                .Concat(survey.FindDoorsteps())
                .Concat(survey.FindShade())
                .ToList()
        )
        {
            var sights = survey.Look(place, heading, PitchOf(seen++));
            var (hidden, cover) = (ShareOf(SightSurvey.Fault.Hides), ShareOf(SightSurvey.Fault.Covers));
            if (
                hidden > LargestHidden
                || cover > LargestCover
                || cover + ShareOf(SightSurvey.Fault.Fills) > LargestCoverWithWalls
                || ShareOf(SightSurvey.Fault.Haze) > LargestHaze
                || ShareOf(SightSurvey.Fault.Overhead) > LargestOverhead
                || ShareOf(SightSurvey.Fault.Stump) > LargestStumps
                || sights.Exists(static sight => sight is { Fault: SightSurvey.Fault.Crown, Share: > LargestCrown })
                || MapsWithClosedHouses.Contains(map) && ShareOf(SightSurvey.Fault.Sliced) > LargestSliced
                || sights.Exists(static sight => sight.Fault == SightSurvey.Fault.Invisible)
            )
                found.AddRange(sights.Select(static sight => $"{sight}"));

            float ShareOf(SightSurvey.Fault fault) => sights.Where(sight => sight.Fault == fault).Sum(static sight => sight.Share);
        }
        Assert.True(found.Count == 0, string.Join('\n', found));
    }

    [Theory]
    [MemberData(nameof(Maps))]
    public void WhateverCouldCoverThePlayerIsFound(string map)
    {
        using var survey = new SightSurvey(map);
        Assert.Empty(survey.FindLoose());
    }

    /// <summary>The box around a pot is also over who stands at its corner, and a seeker looks down at it.</summary>
    [Fact]
    public void ARoundThingAheadStaysWhole()
    {
        using var survey = new SightSurvey("market");
        var sights = survey.Look(new Vector3(1.8f, 0, -0.2f), heading: 225, pitch: 35);
        Assert.DoesNotContain(sights, static sight => sight.Fault == SightSurvey.Fault.Invisible);
    }

    /// <summary>Who stands at the corner of a clock tower still sees it, not the bare ground in it.</summary>
    [Fact]
    public void AHouseAheadStaysWhole()
    {
        using var survey = new SightSurvey("school");
        var sights = survey.Look(new Vector3(-4, 0, -13.4f), heading: 180, pitch: 12);
        Assert.DoesNotContain(sights, static sight => sight.Fault == SightSurvey.Fault.Sliced);
    }

    /// <summary>
    /// A bakery's front that one looks along, also past its awning, a clock tower at a roof's edge, a windmill at whose corner one stands.
    /// </summary>
    [Theory]
    [InlineData("bakery", 1.2f, 0, -9.6f, 115)]
    [InlineData("bakery", 0, 0, -10.9f, 107)]
    [InlineData("sample3", 33, 10, 6.5f, 232)]
    [InlineData("sample1", 41.9f, 2.41f, 21.57f, 326)]
    public void AHouseBesideThePlayerStaysWhole(string map, float x, float y, float z, float heading)
    {
        using var survey = new SightSurvey(map);
        var sights = survey.Look(new Vector3(x, y, z), heading, pitch: 12);
        Assert.DoesNotContain(sights, static sight => sight.Fault is SightSurvey.Fault.Sliced or SightSurvey.Fault.Hides);
    }

    /// <summary>On the way from the player to the camera. Beside a foe at arm's length one still sees more than half.</summary>
    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.4f)]
    [InlineData(1)]
    public void NeitherPeopleNorAKeyHideThePlayer(float part)
    {
        using var survey = new SightSurvey("park");
        var place = survey.Choose(1).Single();
        var sights = ((bool[])[false, true]).SelectMany(isFoe => survey.LookPast(place, heading: 0, pitch: 18, part, isFoe));
        Assert.All(sights, static sight => Assert.True(sight.Share < 0.5f, $"{sight}"));
    }

    /// <summary>It stands between the player and the camera.</summary>
    [Theory]
    [InlineData(63003, 1)]
    [InlineData(63005, 2.6f)]
    public void WhatPlayersHavePutUpHidesNobody(uint piece, float distance)
    {
        using var survey = new SightSurvey("sample1");
        var place = survey.Free.MaxBy(static place => place.Y - Vector3.Distance(place, new Vector3(24, 0, 24)));
        var behind = MyBuilder.singleton!.placedRoot.InverseTransformPoint(place - Vector3.UnitZ * distance);
        MyBuilder.singleton.CreateObject(
            new network.TFIeldObject
            {
                id = 1,
                dataID = piece,
                posX = behind.X,
                posY = behind.Y,
                posZ = behind.Z,
                scaleX = 1,
                scaleY = 1,
                scaleZ = 1,
            }
        );
        var sights = survey.Look(place, heading: 0, pitch: 12);
        Assert.DoesNotContain(sights, static sight => sight is { Fault: SightSurvey.Fault.Hides, Share: > 0.1f });
        Assert.InRange(Vector3.Distance(Match.Scene!.observeCamera!.Transform.Position, place), 7, 10); // as far away as ever
    }

    /// <summary>Nobody looks out of a room through the walls and the shelves that he stands before or beside.</summary>
    [Theory]
    [InlineData("library", 13, 11, 45)]
    [InlineData("school", 20.3f, -11.1f, 90)]
    public void TheCornerOfARoomStaysWhole(string map, float x, float z, float heading)
    {
        using var survey = new SightSurvey(map);
        var sights = survey.Look(new Vector3(x, 0, z), heading, pitch: 12);
        Assert.DoesNotContain(sights, static sight => sight.Fault is SightSurvey.Fault.Invisible or SightSurvey.Fault.Outdoors);
    }

    /// <summary>The wall behind the player is open, and the fireplace on it with all that stands on that.</summary>
    [Theory]
    [InlineData(218)]
    [InlineData(240)]
    public void NothingStaysInTheAirWhereAWallOpens(float heading)
    {
        using var survey = new SightSurvey("library");
        var sights = survey.Look(new Vector3(13.2f, 0, 2.2f), heading, pitch: 12);
        Assert.DoesNotContain(sights, static sight => sight.Fault == SightSurvey.Fault.Hanging);
    }

    /// <summary>The camera is in the tower and sees the hall behind its door from the back. That shows only while the door is open.</summary>
    [Fact]
    public void WhatIsInAnOpenDoorGoesWithTheWall()
    {
        using var survey = new SightSurvey("school");
        foreach (var door in Host.Current.Objects.FindAll<FieldVarAnimatorTrigger>())
            door.GetComponent<Animator>()!.Set(StateMachine.Hash("State"), 1);
        survey.Look(new Vector3(2.2f, 0, -12.4f), heading: 0, pitch: 10);
        var hall = Host.Current.Objects.FindAll<BlockModel>().Find(static model => model.GameObject.Name == "hall")!;
        Assert.True(hall is { Enabled: false } or { Material.Cut: not null });
    }

    /// <summary>The side of the stair is before the player's knees, and belongs to what carries him.</summary>
    [Fact]
    public void TheStairOnWhichAMatchEndsStaysWhole()
    {
        using var survey = new SightSurvey("temple");
        Match.Scene!.observeCamera!.GetComponent<NearThingFade>()!.clearsView = true;
        survey.Look(new Vector3(-10, 0.5f, -1.8f), heading: 0, pitch: 9);
        var temple = Host.Current.Objects.FindAll<BlockModel>().Find(static model => model.GameObject.Name == "Temple")!;
        Assert.False(temple is { Enabled: false } or { Material.Cut: not null });
    }

    /// <summary>The camera is in the room, too, so what stands at its sides hides nothing.</summary>
    [Fact]
    public void ARoomSeenFromAboveStaysWhole()
    {
        using var preview = new Preview();
        preview.EnterMatch(new RoomChoice(RoomMode.PVE_01_1, IsWaiting: true));
        preview.IsTimeStopped = true;
        var things = preview
            .Host.Objects.FindAll<MeshCollider>()
            .Where(static thing => thing.GetComponentInParent<FrontFade>() == null)
            .Select(static thing => thing.GetComponent<BlockModel>())
            .ToArray();
        Assert.NotEmpty(things);
        foreach (var side in (float[])[-7, 7])
        {
            MyPlayerUnit.Get()!.ClearState(new Vector3(side, 0, 0), Vector3.UnitZ);
            Match.Scene!.observeCamera!.SkipWay();
            preview.Host.Step(0.25f);
            preview.Host.Step(0.25f);
            Assert.DoesNotContain(things, static thing => thing is { Enabled: false } or { Material.Cut: not null });
        }
    }
}
