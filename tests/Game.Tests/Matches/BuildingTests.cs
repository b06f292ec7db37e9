/*
 * Builds, digs and tries out maps on a lot through the keys and screens a player uses. The
 * constructor signs a player up and calls Enter, so each test begins in a room that is being built
 * in. Choose picks a tile, Press gives a key time to take effect, and Count reads the terrain's
 * own tally. ComeBack leaves the room and enters it again, which shows what was kept and what was
 * forgotten; scene, terrain and player are others afterwards and have to be fetched anew.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Rendering;
using Hubbub.Game.Tests.Session;

namespace Hubbub.Game.Tests.Matches;

/// <summary>A player builds on a lot.</summary>
public sealed class BuildingTests : IDisposable
{
    /// <summary>
    /// These are tile numbers, but for MaxStarts, which is how many starts of a colour a map may
    /// have.
    /// </summary>
    private const int Coral = 17,
        Bench = 52, // three cells long
        OnlyInEscapes = 56,
        MaxStarts = 8;

    /// <summary>The middle of a cell with no thing near it. Players begin at any of the starts, which lie beside a flag.</summary>
    private static readonly Vector3 OpenGround = new(22.5f, 2, 23.5f);

    private readonly SignInWorld _world = new();

    public BuildingTests()
    {
        _world.SignUp("Pip");
        _world.Tap();
        Enter();
    }

    /// <summary>
    /// Asked of the scene each time, since a terrain kept in a field would be the old one after
    /// ComeBack.
    /// </summary>
    private static WorldTerrain Terrain => Scene_Game.Get()!.terrain;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void WhatWasBuiltIsThereWhenItsBuilderComesBack()
    {
        var untouched = Count(Coral);
        var map = Scene_Game.Get()!.miniMap;
        var (frame, drawn) = (map.GameObject.Rectangle!, map.imgBlocks.Sprite);
        Choose(Coral);
        Press(Key.B);
        Assert.Equal(untouched + 1, Count(Coral));
        // The small map is drawn anew as a new sprite, so comparing the references is enough.
        Assert.NotSame(drawn, map.imgBlocks.Sprite);

        Press(Key.Escape); // the list of tiles
        Press(Key.N);
        Assert.NotNull(Builder.rangeFrom);
        // With a corner set, Escape only takes it back; it must not open a dialog as well.
        Press(Key.Escape);
        Assert.Null(Builder.rangeFrom);
        Assert.Null(DialogKeys.Get().Top);

        Press(Key.N); // a corner, and then the other one
        Assert.Equal(LocalizerUtility.L("Building_OtherCorner"), Scene_Game.Get()!.panelCenterLabel.txtNotice.Text);
        // The key is held for half a second so that the builder drifts sideways and the second
        // corner is in another cell.
        _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.D));
        _world.Host.StepSeconds(0.5f);
        _world.Host.Host.Input.Post(InputEvent.KeyUp(Key.D));
        Press(Key.N);
        Assert.True(Vector2.Distance(frame.ToScreen(frame.Rect.Center), map.me.ToScreen(map.me.Rect.Center)) < 1); // what is built ahead shows
        Assert.False(Scene_Game.Get()!.panelCenterLabel.GameObject.ActiveSelf);
        var built = Count(Coral);
        // One block came from the single press, so the row has to add at least two more.
        Assert.True(built > untouched + 2, $"{built} tiles are no row.");

        ComeBack();
        Assert.Equal(built, Count(Coral));

        var all = Terrain.tileCnt.Values.Sum();
        // Tile 0 stands for digging: with it, the building key takes a tile away.
        Choose(0);
        Press(Key.B);
        Assert.Equal(all - 1, Terrain.tileCnt.Values.Sum());

        // Only blocks can fill a range. The bench is a thing of three cells, so its first corner
        // is already refused.
        Choose(Bench);
        Press(Key.N);
        Assert.Equal(LocalizerUtility.L("Building_OnlyBlocks"), Scene_Game.Get()!.panelCenterLabel.txtNotice.Text);
    }

    [Fact]
    public void WhatWasBegunOnOneMapDoesNotReachTheNext()
    {
        Choose(Coral);
        Press(Key.N);
        Assert.NotNull(Builder.rangeFrom);
        ComeBack();
        var untouched = Count(Coral);
        // If the old corner had outlived the map, this press would be the second one and fill a
        // row at once.
        Press(Key.N); // a first corner again
        Assert.Equal(untouched, Count(Coral));

        Choose(OnlyInEscapes);
        ComeBack();
        Press(Key.B);
        // The choice is dropped on entering, as this mode does not offer the tile, and so the key
        // puts nothing down.
        Assert.Equal((null, 0), (Builder.selectedResTile, Count(OnlyInEscapes)));
    }

    [Fact]
    public void TheCursorTurnsWithTheBuilderOverTheSameCell()
    {
        Choose(Bench);
        MyPlayerUnit.Get()!.Transform.Position = OpenGround - new Vector3(0.45f, 0, 0.45f); // in the cell's corner, so that both looks end in it
        var marked = new HashSet<Vector3i>();
        // The frame is 0.2 longer than what it marks. The bench's three cells lie along X at
        // heading 0, which gives 3.2, and across it at 90, which gives 1.2.
        foreach (var (heading, length) in new[] { (0, 3.2f), (90, 1.2f) })
        {
            MyPlayerUnit.Get()!.starter.FPSmotor.Reset(heading, -89);
            _world.Host.StepSeconds(0.2f);
            var cursor = Host.Current.Objects.FindFirst<TileCursor>()!;
            marked.Add(cursor.pos);
            Assert.Equal(length, cursor.positive.GetComponent<BlockModel>()!.Boxes.Max(static edge => edge.Size.X), 3);
        }
        // Both cells went into one set, so a single entry means that they were the same.
        Assert.Single(marked);
    }

    [Fact]
    public void AMapHasOnlySoManyOfSomeTiles()
    {
        Choose(CustomTile.RED_SPAWN);
        for (var i = 0; i < MaxStarts; i++)
        {
            // The places are four apart, at x from 4 to 32, so that no start is aimed at the cell
            // of another.
            MyPlayerUnit.Get()!.Transform.Position = new(4 + 4 * i, 4, 20);
            Press(Key.B);
        }
        Assert.Equal(MaxStarts, Count(CustomTile.RED_SPAWN));
        // A place none of the earlier presses used, so that only the limit can be the reason for
        // the refusal.
        MyPlayerUnit.Get()!.Transform.Position = new(20, 4, 30);
        Press(Key.B);
        Assert.Equal(MaxStarts, Count(CustomTile.RED_SPAWN));
        Assert.Equal(LocalizerUtility.L("Popup_CustomMode_LimitExceed"), SignInWorld.Alert);
    }

    [Fact]
    public void AboveTheHighestLayerTheBuilderIsToldThatNothingFits()
    {
        var roof = new Vector3i(20, 1, 20);
        // Climbs to the last cell that is still within the terrain, whatever its height.
        while (Terrain.Contains(roof + Vector3i.up))
            roof += Vector3i.up;
        // The builder looks down at a slant and hits a cell some way ahead, so a row of six is
        // laid, z from 20 to 25. Any of them has its upper side at the edge of the terrain.
        for (var ahead = 0; ahead < 6; ahead++)
            Terrain.PutBlock(new BlockData(Terrain.blockSet.GetBlock(Coral)), roof + new Vector3i(0, 0, ahead), sendPacket: false);
        Choose(Coral);
        // Cells are counted from the terrain's own origin, so the place has to be turned into one
        // of the world.
        MyPlayerUnit.Get()!.Transform.Position = Terrain.Transform.TransformPoint((Vector3)(roof + Vector3i.up));
        MyPlayerUnit.Get()!.starter.FPSmotor.Reset(0, -60);
        Press(Key.B);
        Assert.Equal(LocalizerUtility.L("Building_NoPlace"), Scene_Game.Get()!.panelCenterLabel.txtNotice.Text);
    }

    [Fact]
    public void AHoleCanBeFilledFromAboveHoweverOftenItsBuilderHasDug()
    {
        var (untouched, all) = (Count(Coral), Terrain.tileCnt.Values.Sum());
        MyPlayerUnit.Get()!.Transform.Position = OpenGround;
        MyPlayerUnit.Get()!.starter.FPSmotor.Reset(0, -60);
        Choose(0);
        // The builder neither moves nor turns, so all eight presses go down the same hole, and
        // only one tile may be gone after them.
        for (var i = 0; i < 8; i++)
            Press(Key.B);
        Assert.Equal(all - 1, Terrain.tileCnt.Values.Sum());

        Choose(Coral);
        Press(Key.B);
        Assert.Equal(untouched + 1, Count(Coral)); // a block goes only where something is behind it
    }

    [Fact]
    public void AMapIsTriedOutUntilItsMakerIsAtItsEnd()
    {
        Assert.False(Scene_Game.Get()!.btStart.IsActiveAndEnabled); // there is one button for that
        Press(Key.P);
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "the player could try it out");
        MyPlayerUnit.Get()!.Transform.Position = Terrain.Transform.Position + new Vector3(24, 2, 12); // beside the blue flag
        // Reaching the other flag decides the test, and the room then goes back to building
        // without a further key.
        _world.Host.StepUntil(() => Room.Get()!.troom.winnerTeam == 1, "the player had won");
        _world.Host.StepUntil(() => Room.Get()!.isBuilding, "the player could go on building");
        _world.Host.StepSeconds(30);
        Assert.True(Room.Get()!.isBuilding); // no match begins by itself
    }

    [Fact]
    public void WhoPressesOnceMoreOnASlowLineDoesNotEndTheTest()
    {
        _world.Network.Delay = 1.5;
        _world.Host.StepSeconds(8); // the server takes the line's measure
        Press(Key.P);
        _world.Host.StepSeconds(2);
        // About 2.4 seconds after the first press, as Press itself waits 0.1 before the key and
        // 0.3 after it. On such a line it has to be taken for impatience and not for a wish to
        // stop.
        Press(Key.P);
        _world.Host.StepSeconds(4);
        Assert.True(Room.Get()!.isPlaying);
        // By now the test has been on the screen for a while, so the same key ends it.
        Press(Key.P);
        _world.Host.StepSeconds(4);
        Assert.True(Room.Get()!.isBuilding);
    }

    [Fact]
    public void WhatIsWrittenOnASignStaysAlsoWhenATestBeganMeanwhile()
    {
        var sign = Host.Current.Objects.FindFirst<TouchTileNoticeHitMark>()!;
        // The cell is kept because the sign itself is gone after ComeBack; the text is then looked
        // up by its place.
        var cell = sign.GetComponentInParent<TerrainTileObject>()!.pos;
        sign.OnHit(new DamagePackage { unit = MyPlayerUnit.Get() });
        Scene_Game.Get()!.StartGame();
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "the test had begun");
        var editor = Host.Current.Objects.FindFirst<Popup_Input>()!;
        editor.input.Text = "Mind the goose";
        editor.OnOK();
        // Gives the text time to reach the server before the player leaves.
        _world.Host.StepSeconds(0.5f);
        ComeBack();
        Assert.Equal("Mind the goose", Terrain.GetMapTile(cell)!.noticeText);
    }

    [Fact]
    public void WhoLeavesATestLosesNothing()
    {
        Scene_Game.Get()!.StartGame();
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "the test had begun");
        var menu = GameManager.Get().ShowPopup<Popup_MatchMenu>();
        _world.Host.StepSeconds(0.1f);
        Assert.False(menu.txtPrice.IsActiveAndEnabled);
    }

    [Fact]
    public void TheKeyThatOpensASignDoesNotWriteOnIt()
    {
        _world.Host.Host.Input.Post(InputEvent.KeyDown(Key.F));
        _world.Host.Step();
        // The key is still down, so neither swing may open the popup yet. Once it is up, the two
        // together open just one.
        for (var swings = 0; swings < 2; swings++)
            Host.Current.Objects.FindFirst<TouchTileNoticeHitMark>()!.OnHit(new DamagePackage { unit = MyPlayerUnit.Get() });
        _world.Host.StepSeconds(0.5f);
        Assert.Null(Host.Current.Objects.FindFirst<Popup_Input>());
        _world.Host.Host.Input.Post(InputEvent.KeyUp(Key.F));
        _world.Host.Step(3);
        Assert.Single(Host.Current.Objects.FindAll<Popup_Input>());
    }

    [Fact]
    public void ASwingReachesOneOfTwoSigns()
    {
        var sign = Host.Current.Objects.FindFirst<TouchTileNoticeHitMark>()!;
        var cell = sign.GetComponentInParent<TerrainTileObject>()!.pos;
        // The second sign is two cells from the first, and a reach of 4 takes in both.
        Terrain.PutBlock(
            new network.TGameMapTile { tileID = Terrain.GetMapTile(cell)!.tileID },
            cell + new Vector3i(2, 0, 0),
            sendPacket: false
        );
        _world.Host.StepSeconds(0.5f);
        Assert.Equal(2, Host.Current.Objects.FindAll<TouchTileNoticeHitMark>().Count);

        var rays = MyPlayerUnit.Get()!.starter.charSystem.rayActive!;
        rays.Overlap(sign.Transform.Position, Vector3.UnitX, 1, size: 4, distance: 0, dot: 0, "", weapon: null);
        Assert.Single(Host.Current.Objects.FindAll<Popup_Input>());
    }

    [Fact]
    public void WhoIsAmongTheBlocksWhenAFriendBeginsATestPlaysToo()
    {
        MyPlayerUnit.Get()!.Transform.Position = OpenGround;
        _world.Host.StepSeconds(0.5f); // the server knows by then where the builder flies
        var site = MyPlayerUnit.Get()!.position;
        Scene_Game.Get()!.panelBuilding.panelTiles.OnMore();
        GameManager.Get().ShowPopup<Popup_Furniture>();
        // Sent past the scene's own start button, so that the start comes to this player as a
        // friend's would, with both popups open.
        Game.Network.EdgeClient.Get().SendPacket(new network.StartGame());
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "the test had begun");
        _world.Host.StepSeconds(0.5f); // who presses again by then means it
        Assert.Null(Host.Current.Objects.FindFirst<Popup_Furniture>());
        Assert.Null(GameManager.Get().GetPopup<Popup_CustomMode_Tiles>());

        // The test has put the builder at a start, away from the site. Without this check the
        // return further down would prove nothing.
        Assert.True(Vector3.Distance(site, MyPlayerUnit.Get()!.position) > 1);
        Game.Network.EdgeClient.Get().SendPacket(new network.StartGame());
        _world.Host.StepUntil(() => !Room.Get()!.isPlaying, "the test was over");
        _world.Host.StepSeconds(0.5f);
        Assert.InRange(Vector3.Distance(site, MyPlayerUnit.Get()!.position), 0, 1); // and builds on where he was
    }

    [Fact]
    public void WhoHasMadeItToTheOtherFlagBuildsOnAtTheOwnSite()
    {
        const int light = 3029;
        MyPlayerUnit.Get()!.Transform.Position = OpenGround;
        _world.Host.StepSeconds(0.5f);
        var site = MyPlayerUnit.Get()!.position;
        _world.Click("Test map");
        _world.Host.StepUntil(() => Room.Get()!.isPlaying, "the test had begun");
        _world.Host.StepSeconds(0.5f);
        var aim = Scene_Game.Get()!.units.First(static unit => unit.tunit.dataID == light);
        // Puts the player one step beside the light, near enough to win without walking there.
        MyPlayerUnit.Get()!.ClearState(aim.position + Vector3.UnitX, Vector3.UnitX);
        _world.Host.StepUntil(() => Room.Get()!.isDecided, "the map worked", seconds: 5);
        _world.Host.StepUntil(() => Room.Get()!.isIdle, "the test was over", seconds: 30);
        _world.Host.StepSeconds(1);
        Assert.InRange(Vector3.Distance(site, MyPlayerUnit.Get()!.position), 0, 1);
    }

    /// <summary>
    /// At most a hundred cells are filled, at the height of the first corner. From 10 to 13 is four
    /// wide, which leaves 25 rows, so z ends at 10 + 25 - 1 = 34; one wide, it ends at 109. From 10
    /// back to 1 is ten by ten, just a hundred, and stays as it is.
    /// </summary>
    [Theory]
    [InlineData(13, 60, 13, 34)] // a hundred cells, four wide
    [InlineData(10, 300, 10, 109)]
    [InlineData(300, 300, 10, 109)]
    [InlineData(1, 1, 1, 1)]
    public void ARangeIsNeverTooLarge(int x, int z, int clampedX, int clampedZ) =>
        Assert.Equal(new Vector3i(clampedX, 2, clampedZ), Builder.Clamp(new Vector3i(10, 2, 10), new Vector3i(x, 5, z)));

    /// <summary>
    /// A tile the map has none of may be missing from the tally, and counts as 0.
    /// </summary>
    private static int Count(int tile) => Terrain.tileCnt.GetValueOrDefault(tile);

    private static void Choose(int tile) => Builder.instance!.SelectResTile(ResourceTile.Get(tile));

    private void Press(Key key)
    {
        _world.Host.StepSeconds(0.1f);
        _world.Host.Press(key);
        _world.Host.StepSeconds(0.3f);
    }

    private void ComeBack()
    {
        Room.Get()!.LeaveRoom(returnToLobby: true, forced: false);
        // Waits until the old scene is gone, as its builder could otherwise pass for the new one
        // in Enter.
        _world.Host.StepUntil(() => GameManager.Get().scene is not Scene_Game, "the player was out");
        Enter();
    }

    private void Enter()
    {
        GameManager.Get().CreateRoom("No running on the roof", RoomMode.CUSTOM, "", 1, 0, playMode: false);
        _world.Host.StepUntil(() => Builder.instance != null, "the player could build");
        _world.Host.StepSeconds(0.6f);
    }
}
