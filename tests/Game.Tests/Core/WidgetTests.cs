/*
 * Drives single interface widgets inside a running game world and checks their state after a
 * chosen number of steps or seconds. Most tests put a widget under the scene's interface root with
 * Place, press it with Click where needed, and let the host advance time. Nothing moves by itself
 * between steps, so the order of setting fields, activating and stepping is part of each test.
 */
using System.Numerics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Tests.Core;

public sealed class WidgetTests : IDisposable
{
    private readonly GameWorld _world = new();
    private TestHost Test => _world.Host;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void ACountdownSaysNothingOnceItsMomentHasPassed()
    {
        var label = GameObject.CreateRectangle("label").AddComponent<Text>();
        var time = label.GameObject.AddComponent<TextTimeLeft>();
        // Fractions are cut, so 1.5 seconds ahead reads as 00:01.
        time.targetTimeAt = WorldClient.Get().serverTime + 1.5;
        Test.Step();
        Assert.Equal("00:01 left", label.Text);
        Test.StepSeconds(1.8f); // until a full second has passed it is over by less than one
        Assert.Equal("00:00 left", label.Text);
        Test.StepSeconds(1);
        Assert.Equal("", label.Text);
    }

    [Fact]
    public void AnArrowTurnsAtOnceAndBack()
    {
        var arrow = GameObject.CreateRectangle("arrow").AddComponent<RotationUI>();
        arrow.RotationTarget();
        // The turn is there without a step: the X axis already points along negative Y.
        Assert.Equal(-1, Vector3.Transform(Vector3.UnitX, arrow.Transform.Rotation).Y, 0.001f);
        Test.Step();
        arrow.RotationTarget();
        Assert.Equal(Quaternion.Identity, arrow.Transform.Rotation);
    }

    [Fact]
    public void SharedPicturesAreFoundByTheirNumbers()
    {
        var data = GlobalData.Get();
        // Two parallel lists stand in for a map, so a key without a value would shift or lose
        // pictures.
        Assert.Equal(data.spriteModeKeys.Count, data.spriteModeValues.Count);
        Assert.Equal(GlobalData.GetGradeFrame(2)!.Value.Edge, data.colorGrades[2]);
        Assert.NotNull(data.GetPremiumSmallIcon(4));
        Assert.Null(data.GetPremiumSmallIcon(-1));
        Assert.NotNull(TextureManager.Get().spriteDefault);
    }

    [Fact]
    public void ASpinnerStopsWithTheChosenCellInTheMiddle()
    {
        var strip = GameObject.CreateRectangle("strip", _world.Scene.UIRoot);
        // The strip stays inactive until speed and prefab are set, so the spinner never runs
        // without them.
        strip.SetActive(false);
        strip.Rectangle!.Size = new Vector2(500, 100);
        var spinner = strip.AddComponent<HorizontalSpinner>();
        (spinner.speed, spinner.prefab) = (2000, GameObject.CreateRectangle("cell", strip.Transform));
        strip.SetActive(true);

        var stops = 0;
        // Without cells the callback comes at once and the spinner does not count as spinning.
        spinner.Spin(1, () => stops++); // nothing to spin
        Assert.Equal((1, false), (stops, spinner.spinning));
        // Each cell is named after its index, which lets the test tell below which one stands in
        // the middle.
        spinner.Init(4, (index, cell) => cell.Name = $"{index}");
        foreach (var target in new[] { 2, 1 })
        {
            spinner.Spin(target, () => stops++);
            // A call during a spin is dropped together with its callback; otherwise 100 would show
            // up in the final count.
            spinner.Spin(3, () => stops += 100); // too late
            Test.StepUntil(() => !spinner.spinning, "it stopped");
            var middle = strip.Rectangle.ToScreen(strip.Rectangle.Rect.Center);
            var shown = strip.Transform.Children.Where(cell =>
                ((RectTransform)cell).ContainsScreenPoint(middle) && cell.GameObject.ActiveSelf
            );
            Assert.Equal($"{target}", Assert.Single(shown).GameObject.Name);
        }
        // One from the empty spin and one from each of the two targets.
        Assert.Equal(3, stops);
    }

    [Fact]
    public void ACaptionTypesItselfStaysAndGoes()
    {
        Localizer.Get().AddString("Caption", "a<b>c</b>");
        var caption = Place<AnimationText>();
        caption.SetActive(false);
        (caption.str_Key, caption._delay, caption._duration) = ("Caption", 0.5f, 1);
        caption.SetActive(true);
        Test.StepSeconds(1);
        // The first run began a second earlier. If its end still counted, the caption would be
        // gone at the check after 1.5 more seconds, because one run is over about 2.2 seconds
        // after its start.
        caption.Enabled = false; // the first run must not end the second
        caption.Enabled = true;
        Test.Step();
        // The letters still to come are already in the text but transparent, and their tags are
        // nested inside the colour tag so that the markup stays balanced.
        Assert.Equal("a<color=#00000000><b>c</b></color>", caption.text!.Text);
        Test.StepSeconds(1.5f);
        Assert.Equal(("a<b>c</b>", true), (caption.text.Text, caption.IsActive()));
        Test.StepSeconds(0.7f);
        Assert.False(caption.IsActive());
    }

    [Fact]
    public void CuesPlayTheirSoundsInTurn()
    {
        var played = new List<string>();
        // The hook hears repeated plays as well, as the third entry expected below shows.
        Test.Host.Audio.Library.FirstUse = played.Add;
        List<string> names = [UISounds.Open, UISounds.Close];
        var (flat, placed) = (Place<AnimationEventSound>(), Place<AnimationSound>());
        // With no clips both calls do nothing; a sound from here would lengthen the list compared
        // below.
        flat.SoundPlay(); // there is nothing to play yet
        placed.SoundPlay();
        flat.clipNames = placed.clips = names;
        foreach (var cue in new Action[] { flat.SoundPlay, placed.SoundPlay })
        {
            // Three cues over two names wrap round to the first. Both components share the list
            // but each keeps its own turn, so the second one starts at the first name again.
            for (var i = 0; i < 3; i++)
                cue();
            Assert.Equal([names[0], names[1], names[0]], played);
            played.Clear();
        }
    }

    [Fact]
    public void AButtonPlaysItsPressAndItsReleaseAndARestarterRewindsIt()
    {
        var button = Place<Button>();
        var animator = button.GameObject.AddComponent<Animator>();
        AnimationState[] states = [new() { Name = "Idle" }, new() { Name = "Pressed" }, new() { Name = "Disable" }];
        // The machine is in place before Button_Ani joins the animator on this object.
        animator.Machine = new StateMachine { Layers = [new AnimationLayer { States = [.. states] }] };
        button.GameObject.AddComponent<Button_Ani>();
        var entered = new List<string>();
        animator.StateEntered.Add(state => entered.Add(state.Name));
        Click(button);
        // Only the last two entries count, so states entered before the click do not matter.
        Assert.Equal(["Pressed", "Disable"], entered.TakeLast(2));

        Test.StepSeconds(0.5f); // or it would be a double click
        // The restarter sits on another button and still brings the first button's animator back
        // to Idle.
        Click(Place<Button>().GameObject.AddComponent<AnimationRestarter>());
        Assert.Equal("Idle", animator.CurrentState.Name);
    }

    [Fact]
    public void ATranslatorTakesTheOptionsOfAChoiceForKeys()
    {
        Localizer.Get().AddString("Fruit", "Melon");
        var (label, choice) = (Place<Text>(), Place<Dropdown>());
        label.GameObject.AddComponent<UITranslator>().key = "Fruit";
        choice.Options = ["Fruit"];
        // No key is given here: the options themselves are looked up, so Fruit becomes Melon.
        choice.GameObject.AddComponent<UITranslator>();
        Test.Step();
        Assert.Equal(("Melon", "Melon"), (label.Text, choice.Options[0]));
    }

    /// <summary>
    /// With no browser on the desktop the address is shown in an alert instead, where the test can
    /// read it.
    /// </summary>
    [Fact]
    public void AClickOnALinkOpensIt()
    {
        ((Engine.Services.HeadlessDesktop)Test.Host.Desktop).HasBrowser = false;
        var label = Place<Text>();
        label.Rich = true;
        label.Text = "<link=https://example.org/>WWWWWWWWWW</link>";
        // The box is shrunk to the text, so that a click in its middle lands on the link.
        label.GameObject.Rectangle!.Size = label.SizeOf(label.Text);
        Click(label.GameObject.AddComponent<TmProHyperLink>());
        var shown = _world.Game.GetPopup<Popup_Alert>()!.GameObject.GetComponentsInChildren<Text>();
        Assert.Contains(shown, text => text.Text.EndsWith("https://example.org/", StringComparison.Ordinal));
    }

    [Fact]
    public void AClickOnAPictureTellsThePartThatItsMaskPaints()
    {
        var heard = new List<int>();
        var clicker = Place<Image>().GameObject.AddComponent<MaskTextureClicker>();
        clicker.onClick = heard.Add;
        foreach (var red in (uint[])[30, 5])
        {
            // The red value sits in bits 16 to 23 of the packed colour. Red 30 reports part 2,
            // while 5 reports -1.
            Color[] rows = [Color.FromArgb(0xFF000000 | red << 16), Color.White]; // the first lies below
            clicker.texture = ImageTexture.FromPixels(1, rows, smooth: false);
            // The box is 100 high, so 25 below its middle is the centre of the lower of the two
            // rows.
            Click(clicker, new Vector2(0, -25));
        }
        Assert.Equal([2, -1], heard);
    }

    [Fact]
    public void WhatIsForDevelopersShowsAndLogsOnlyInTheirBuild()
    {
        var note = Place<VisibleInDev>();
        Debug.ErrorLog("x");
        Test.Step();
        // Both expectations follow the build flag, so the test holds in debug and release builds
        // alike.
        Assert.Equal(Debug.isDebugBuild, note.IsActive());
        Assert.Equal(Debug.isDebugBuild, Test.Lines.Exists(static line => line.Contains("ERROR : x")));
    }

    [Fact]
    public void APictureOfTheInterfaceFollowsARendererOfTheWorld()
    {
        var source = new GameObject("source").AddComponent<SpriteRenderer>();
        var image = Place<Image>();
        var follower = image.GameObject.AddComponent<UISpriteRenderer>();
        (follower.spriteRenderer, follower.image) = (source, image);
        // The source has no sprite yet, so the image is off too. The source itself is switched off
        // because the image shows its sprite instead.
        follower.Init();
        Assert.Equal((false, false), (source.Enabled, image.Enabled));

        source.Sprite = TextureManager.Get().spriteDefault;
        source.Transform.LocalScale = new Vector3(2);
        Test.Step();
        Assert.Equal((true, source.Sprite, new Vector3(2)), (image.Enabled, image.Sprite, image.Transform.LocalScale));
    }

    [Fact]
    public void ANameTagMakesRoomForItsFrameAndGoesWithItsRow()
    {
        var plate = Place<Panel>();
        var frame = Template.Create<Image>("Parts/Nametag", plate.Transform);
        var row = new ResourceItem { nametagSprite = new("Images/Nametags/Wood"), nametagPadding = new Vector4(2, 4, 6, 8) };
        GameUtility.LayoutNametag(row, frame, 1.5f);
        // The padding is the row's vector times 1.5 with its last component first: (2, 4, 6, 8)
        // gives 12, 3, 6, 9.
        Assert.Equal(new Edges(12, 3, 6, 9), plate.Padding);
        Assert.Equal(frame.Sprite!.Area.Height * 1.5f, frame.GameObject.Rectangle!.Height);
        plate.SetActive(false); // a page in the background follows, too
        GameUtility.LayoutNametag(null, frame, 1);
        Assert.Equal((false, default), (frame.Enabled, plate.Padding));
        // Gives the plate a frame and padding again, so that the row without a picture has
        // something to clear.
        GameUtility.LayoutNametag(row, frame, 1);
        GameUtility.LayoutNametag(new ResourceItem(), frame, 1); // the plain tag has no picture
        Assert.Equal((false, default), (frame.Enabled, plate.Padding));
    }

    /// <summary>
    /// Each widget gets its own 200 by 100 rectangle under the interface root, so widgets placed in
    /// one test lie over each other unless they are moved.
    /// </summary>
    private T Place<T>()
        where T : Component, new()
    {
        var made = GameObject.CreateRectangle(typeof(T).Name, _world.Scene.UIRoot);
        made.Rectangle!.Size = new Vector2(200, 100);
        return made.AddComponent<T>();
    }

    private void Click(Component target, Vector2 besideItsMiddle = default)
    {
        // A step first lets fresh widgets settle before their place on the screen is worked out;
        // the one after the click lets its effects happen.
        Test.Step();
        var box = target.GameObject.Rectangle!;
        Test.Click(box.ToScreen(box.Rect.Center + besideItsMiddle));
        Test.Step();
    }
}
