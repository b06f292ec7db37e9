using System.Numerics;
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Matches;

/// <summary>Wherever players walk and look, they see themselves and what is before them.</summary>
[Collection("Graphics")]
public sealed class SightTests
{
    private const int Places = 10,
        ViewsOfPlace = 3;

    /// <summary>Degrees between two views: never the same way twice.</summary>
    internal const float GoldenAngle = 137.5f;

    /// <summary>Of the player. A low fence may hide his legs.</summary>
    private const float MinSeen = 0.6f;

    /// <summary>Of the picture. A wall may cover so much while one walks along it, and in the corner of a room its floor and walls count, too.</summary>
    private const float LargestCover = 0.75f;

    /// <summary>Degrees down.</summary>
    private static readonly float[] Pitches = [5, 25, 50];

    internal static float PitchOf(int view) => Pitches[view % Pitches.Length];

    public static TheoryData<string> Maps => [.. PlayedMaps.All, .. PlayedMaps.Built];

    [Theory]
    [MemberData(nameof(Maps))]
    public void NothingHidesThePlayerOrTheViewAhead(string map)
    {
        using var survey = new SightSurvey(map);
        var views = 0;
        var sights = survey
            .Choose(Places)
            .SelectMany(static place => Enumerable.Repeat(place, ViewsOfPlace))
            .Select(place => survey.Look(place, ++views * GoldenAngle % 360, PitchOf(views)))
            .ToList();
        Assert.DoesNotContain(sights, static sight => sight is { Seen: < MinSeen } or { Covered: > LargestCover });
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
        foreach (var isFoe in (bool[])[false, true])
            Assert.InRange(survey.LookPast(place, heading: 0, pitch: 18, part, isFoe).Seen, 0.5f, 2);
    }

    /// <summary>It stands between the player and the camera, which stays as far away as ever.</summary>
    [Theory]
    [InlineData(63003, 1)]
    [InlineData(63005, 2.6f)]
    public void WhatPlayersHavePutUpHidesNobody(uint piece, float distance)
    {
        using var survey = new SightSurvey("sample1");
        var place = new Vector3(24.5f, 2, 23.5f);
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
        Assert.InRange(survey.Look(place, heading: 0, pitch: 12).Seen, 0.75f, 1.1f);
        Assert.InRange(Vector3.Distance(Match.Scene!.observeCamera!.Transform.Position, place), 7, 10);
    }
}
