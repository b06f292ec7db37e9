/*
 * Checks how a unit's figure is dressed, coloured and animated, without a yard or other players.
 * The tests spawn a skin from a unit row into the scene of a GameWorld, call Wear, PutOn or
 * PlayEmotion on it, and look at the objects under its targets or at the state of its animator.
 * Emotions, faces and blinking need time, so those tests step the world's host first. The
 * animator's LowerState, 0 for standing and 1 for running, is set by hand, as no unit is there to
 * move the figure.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Rendering.Models;
using Hubbub.Game.Tests.Core;
using network;

namespace Hubbub.Game.Tests.Units;

public sealed class UnitSkinTests : IDisposable
{
    /// <summary>
    /// Ids from different tables may be equal: 51001 is the Egg among the items, and as NoEmotion
    /// it is an id that PlayEmotion has to ignore.
    /// </summary>
    private const int Pip = 100,
        Crate = 210001,
        Egg = 51001,
        Cap = 51007,
        Pin = 4811,
        Crumbs = 54001,
        Dance = 4705,
        Greeting = 20,
        NoEmotion = 51001;

    private readonly GameWorld _world = new();

    /// <summary>
    /// xUnit creates a new instance for each test case, so the tables are loaded afresh before it
    /// and the world is disposed after it. The field initializer runs before this body, so the
    /// world already exists when the tables are reloaded.
    /// </summary>
    public UnitSkinTests() => ResourceManager.Get().Reload();

    public void Dispose() => _world.Dispose();

    [Fact]
    public void AHatTakesThePlaceOfTheCostumesOwnAndIsChangedOnlyForAnotherLook()
    {
        var skin = Spawn(Pip);
        var own = skin.hatTarget!.placeholder!;
        skin.Wear(
            new TUnitClothes
            {
                hat = new TItem { dataID = Egg },
                hatSkin = new TItem { dataID = Cap },
                badgeHat = new TItem { dataID = Pin },
            }
        );
        // The record names both the Egg and a hat skin, and the skin wins: putting on the plain
        // Cap below changes nothing.
        var cap = On(skin, "H_").Single();
        var peak = cap.GetComponent<BlockFigure>()!.Dye2;
        Assert.False(own.ActiveSelf);
        Assert.Single(On(skin, "BH_"));

        skin.PutOn(ResourceItem.Type.HAT, new TItem { dataID = Cap });
        Assert.Same(cap, On(skin, "H_").Single());
        // A new colour counts as another look, so the hat is built anew. The value 0xFFFF0000 is
        // opaque red and goes to the first dye only; the second keeps the colour it had on the
        // undyed cap.
        skin.PutOn(ResourceItem.Type.HAT, new TItem { dataID = Cap, color1 = 0xFFFF0000 });
        var dyed = On(skin, "H_").Single().GetComponent<BlockFigure>()!;
        Assert.NotSame(cap, dyed.GameObject);
        Assert.Equal((new Color(1, 0, 0), peak), (dyed.Dye1, dyed.Dye2));

        // A pin alone is not a hat, so the costume's own hat comes back beside it.
        skin.Wear(new TUnitClothes { badgeHat = new TItem { dataID = Pin } });
        Assert.Single(On(skin, "BH_"));
        Assert.True(own.ActiveSelf);
        skin.Wear(null);
        Assert.True(own.ActiveSelf);
        // The costume's own hat is visible again but does not count as an accessory.
        Assert.False(skin.HasAccessory(skin.hatTarget));
    }

    [Fact]
    public void NothingWornIsInsideTheHead()
    {
        var skin = Spawn(Pip);
        var head = skin.GameObject.Find("head")!.GetComponent<BlockModel>()!;
        var inside = new List<string?>();
        // Each hat and each back item in the tables is tried on, and the names are gathered first,
        // so that a failure lists all the offenders at once.
        foreach (var row in ResourceManager.Get().items.Values)
        {
            if (row.type is not (ResourceItem.Type.HAT or ResourceItem.Type.BACK))
                continue;
            skin.PutOn(row.type, new TItem { dataID = row.id });
            foreach (var model in skin.TargetOf(row.type)!.GameObject.GetComponentsInChildren<BlockModel>())
                if (MiddlesOf(new ModelGroup { Boxes = model.Boxes, Groups = model.Groups }).Any(middle => IsInHead(model, middle)))
                    inside.Add(row.prefab.Name);
        }
        Assert.Empty(inside);

        // The head's bounds are in its own space, so the point goes from the model's space to the
        // world and from there into the head's. Only middles of boxes are tested; a box that
        // merely cuts into the head passes.
        bool IsInHead(BlockModel model, Vector3 place) =>
            head.Bounds.Contains(head.Transform.InverseTransformPoint(model.Transform.TransformPoint(place)));

        // A box's At is the middle of its bottom, so half the height is added: a box 2 high at y 1
        // has its middle at y 2. Nested groups are resolved first, so a point passes through the
        // matrices from the innermost group outwards.
        static IEnumerable<Vector3> MiddlesOf(ModelGroup group) =>
            group
                .Boxes.Select(static box => box.At + Vector3.UnitY * box.Size.Y / 2)
                .Concat(group.Groups.SelectMany(MiddlesOf))
                .Select(place => Vector3.Transform(place, group.ToMatrix()));
    }

    [Fact]
    public void WhatTheUnitHidesDoesNotShowButItsPinsDo()
    {
        var skin = Spawn(Pip);
        var clothes = new TUnitClothes
        {
            hat = new TItem { dataID = Egg },
            trail = new TItem { dataID = Crumbs },
            badgeHat = new TItem { dataID = Pin },
        };
        // The unit row passed last decides what is hidden. Hat and trail vanish with the crate,
        // while the pin on the hat's target stays.
        skin.Wear(clothes, null, ResourceUnit.Get(Crate));
        Assert.Empty(On(skin, "H_"));
        Assert.Single(On(skin, "BH_"));
        Assert.False(skin.HasAccessory(skin.trailTarget));
    }

    [Fact]
    public void AHatThatComesLaterIsAsFaintAndOutlinedAsItsWearer()
    {
        var skin = Spawn(Pip);
        // Alpha and outline are set before the hat exists, so PutOn has to hand the wearer's
        // present look on to the new object.
        skin.Alpha = 0.25f;
        skin.ShowOutline(true);
        skin.PutOn(ResourceItem.Type.HAT, new TItem { dataID = Cap });
        var cap = On(skin, "H_").Single().GetComponent<BlockFigure>()!;
        Assert.Equal((0.25f, new Color(1, 0, 0)), (cap.Alpha, cap.Outline));
    }

    [Fact]
    public void AnEmotionLendsItsFaceUntilItEnds()
    {
        var skin = Spawn(Pip);
        skin.PlayEmotion(NoEmotion);
        Assert.Equal(0, skin.faceIndex);

        skin.PlayEmotion(Dance);
        _world.Host.StepSeconds(1);
        var face = skin.GetComponent<BlockFigure>()!;
        Assert.Equal(("Emotion", "Joy"), (skin.animator.CurrentState.Tag, face.Face));
        var (first, second) = (skin.emotionEffect!.Find("popper")!, skin.emotionEffect.Find("rain")!);
        // The effect's parts take turns: after a second the popper is already off and the rain is
        // on.
        Assert.Equal((false, true), (first.ActiveSelf, second.ActiveSelf));
        Assert.True(second.GetComponent<ParticleSystem>()!.IsPlaying);
        _world.Host.StepUntil(() => face.Face == "Smile", "the face's time was over");
        Assert.Equal("Dance", skin.animator.CurrentState.Name); // until the unit walks off

        skin.PlayEmotion(Dance);
        _world.Host.StepSeconds(0.5f);
        // Running ends the dance early, and with it both the face and the effect, which would
        // otherwise go on beside the run.
        skin.animator.Set("LowerState", 1);
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(("Run", "Smile"), (skin.animator.CurrentState.Name, face.Face));
        Assert.Null(skin.emotionEffect);
    }

    [Fact]
    public void AnEmotionOnTheRunDoesNotComeMuchLater()
    {
        var skin = Spawn(Pip);
        skin.animator.Set("LowerState", 1);
        _world.Host.StepSeconds(0.5f);
        skin.PlayEmotion(Dance);
        _world.Host.StepSeconds(5);
        Assert.Null(skin.emotionEffect);
        // A request that was kept while the figure ran would start the dance now, on stopping,
        // five seconds too late.
        skin.animator.Set("LowerState", 0);
        _world.Host.StepSeconds(0.5f);
        Assert.NotEqual("Emotion", skin.animator.CurrentState.Tag);
    }

    [Fact]
    public void AFigureThatOnlyStandsDoesNotDanceForEver()
    {
        var skin = Spawn(Pip);
        // With a resting emotion set, the dance gives way to it between the third and the fifth
        // second; without one it would go on until the unit walks.
        skin.restingEmotion = Greeting;
        skin.PlayEmotion(Dance);
        _world.Host.StepSeconds(3);
        Assert.Equal("Dance", skin.animator.CurrentState.Name);
        _world.Host.StepSeconds(2);
        Assert.Equal("Greet", skin.animator.CurrentState.Name);
    }

    [Fact]
    public void EyesCloseNowAndThen()
    {
        var lids = Spawn(Pip).GameObject.Find("Smile")!.Find("lids")!;
        // Two rounds show that the blinking repeats. Closing may take up to 3.6 seconds, but the
        // lids must open again within 0.2.
        for (var blinks = 0; blinks < 2; blinks++)
        {
            _world.Host.StepUntil(() => lids.ActiveSelf, "the eyes closed", seconds: 3.6f);
            _world.Host.StepUntil(() => !lids.ActiveSelf, "they opened", seconds: 0.2f);
        }
    }

    [Fact]
    public void WhoChangesWhileNobodyLooksIsWholeAfterwards()
    {
        // The skin is spawned and its animator set while the scene is inactive. What was set then
        // must still count once the scene is switched on.
        _world.Scene.GameObject.SetActive(false);
        var skin = Spawn(Pip);
        skin.animator.Set("LowerState", 1);
        _world.Scene.GameObject.SetActive(true);
        _world.Host.StepSeconds(0.5f);
        Assert.Equal("Run", skin.animator.CurrentState.Name);
    }

    private UnitSkin Spawn(int unit) => ResourceUnit.Get(unit)!.SpawnSkin(_world.Scene.Transform)!;

    /// <summary>
    /// Only direct children of the hat's target are searched. Hats have names beginning with "H_"
    /// and pins with "BH_", so neither prefix finds the other's objects.
    /// </summary>
    private static IEnumerable<GameObject> On(UnitSkin skin, string prefix) =>
        skin.hatTarget!.Transform.Children.Select(child => child.GameObject)
            .Where(worn => worn.Name.StartsWith(prefix, StringComparison.Ordinal));
}
