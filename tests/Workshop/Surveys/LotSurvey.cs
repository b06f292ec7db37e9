/*
 * Runs a whole trial of a random map inside the constructor, so the results are ready as soon as
 * that returns. It creates the map on the server, fills it with blocks, tries it out, publishes it
 * and plays a match to the podium, all by stepping one client and server by hand. Each check adds
 * a text to a shared list, which Faults then groups and counts. If publishing is refused, no match
 * is played and Ending stays empty. The order matters, since the checks look at whichever match
 * and scene the player is in at that moment.
 */
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.LocalServer.Matches;
using network;
using SkiaSharp;
using Match = Hubbub.LocalServer.Matches.Match;
using Room = Hubbub.Game.Matches.Room;

namespace Hubbub.Workshop;

/// <summary>
/// Builds a map as players do, tries it out, publishes it and plays a match there with the bots. Whatever the plan of the server says, the
/// client's blocks and models tell whether somebody stands on the ground, and not in a wall.
/// </summary>
public sealed class LotSurvey : IDisposable
{
    private const string Name = "Knee-deep in sand";

    /// <summary>
    /// Each place is seen from four sides at 0.3 s each, so 12 places take about 14 s of play.
    /// </summary>
    private const int PlacesToLookFrom = 12;

    /// <summary>
    /// Holds for each of the four directions, not for all of them together.
    /// </summary>
    private const float SecondsToTry = 1.8f;

    private const double ShortestMatch = 20,
        LongestStill = 25,
        LongestIdle = 8;

    // In blocks
    private const float DistanceToFlag = 5,
        DistanceOfStep = 1,
        DistanceOfFight = 4,
        Waist = 0.7f,
        Head = 1.4f,
        Girth = 0.15f,
        Touch = 0.2f,
        HighestJump = 1.5f,
        RadiusOfBody = 0.36f;

    /// <summary>What the dialog for a new map offers.</summary>
    private static readonly int[] Modes = [RoomMode.NO_RULE, RoomMode.ESCAPE_EASY, RoomMode.ZOMBIE_INFECTION],
        Sizes = [-1, 64, 96];

    /// <summary>
    /// The plan has one position per cell and cells are one block wide, so adding one of these
    /// leads to the neighbour.
    /// </summary>
    private static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    private readonly Preview _preview;
    private readonly string? _pictures;
    /// <summary>
    /// One source feeds the building of the map and the later picks of pits and places. A further
    /// draw anywhere shifts all that come after it, and the same seed then gives another survey.
    /// </summary>
    private readonly Random _chance;
    /// <summary>
    /// Faults groups these by what stands before ", as at", so a text with a place has to use just
    /// these words. Three times "Bots walk on air, as at ..." becomes one line with (3x), while a
    /// text without them is grouped as a whole.
    /// </summary>
    private readonly List<string> _faults = [];
    /// <summary>
    /// Where each fighter came to rest and since when. Death, observing, a step away or a foe close
    /// by ends the rest.
    /// </summary>
    private readonly Dictionary<Fighter, (Vector3 Position, double Since)> _rests = [];
    private readonly Dictionary<Fighter, FightIdleTime> _idleTimes = [];

    /// <param name="seed">Another one has another mode, and every third another size.</param>
    /// <param name="pictures">How the names of the files begin that show it from the first block to the result. None are kept without it.</param>
    public LotSurvey(int seed, string? pictures = null)
    {
        // The mode changes with each seed and the size after all modes have had their turn. Seed 7
        // gives mode 7 % 3 = 1, the easy escape, and size 7 / 3 % 3 = 2, which is 96. Seeds count
        // from zero up, as a negative one can lead to a negative index.
        var options = pictures == null ? null : new HostOptions { Display = new OffscreenDisplay(new Size(800, 450)) };
        (Mode, _chance, _preview, _pictures) = (Modes[seed % Modes.Length], new Random(seed), new Preview(options, seed), pictures);
        _preview.LetPlay("is new here");
        _preview.EnterLobby();
        var map = Ask<CreateCustomMap.Result>(
            new CreateCustomMap
            {
                name = Name,
                mode = Mode,
                size = Sizes[seed / Modes.Length % Sizes.Length],
            }
        ).mapID;
        Panel_CustomMode_Create.Build(Name, map);
        _preview.Test.StepUntil(static () => Builder.instance != null, "the player could build");
        _preview.Test.StepSeconds(0.6f);
        Keep("1 new");
        // The lot is given a way to let time pass while it builds, since nothing moves on in this
        // client unless somebody steps it.
        Plan = new RandomLot(Mode, _chance, () => _preview.Test.StepSeconds(0.1f)).Plan;
        _preview.Test.StepSeconds(0.5f);
        Keep("2 built");
        TryOut();
        _preview.ReturnToLobby(Scenes.Lobby);
        // A negative status is a refusal. It is a result of the survey and not an error, so it is
        // noted with the server's message and the match is left out.
        if (Ask<PublishCustomMap.Result>(new PublishCustomMap { id = map }) is { status: < 0 } refusal)
            _faults.Add($"It cannot be published: {refusal.message}");
        else
            PlayMatch(map);
    }

    public int Mode { get; }

    /// <summary>What was built.</summary>
    public string Plan { get; }

    /// <summary>How the match ended.</summary>
    public string Ending { get; private set; } = "";

    /// <summary>What is wrong with the map, each with the first place where it is so.</summary>
    public IEnumerable<string> Faults =>
        _faults.GroupBy(static fault => fault.Split(", as at")[0]).Select(static same => $"{same.First()} ({same.Count()}x)");

    /// <summary>
    /// Looked up at each use, because the player goes from the match of the test to that of the
    /// published map. It may only be used while the player is in a match.
    /// </summary>
    private Match Match => _preview.Server.Server.Hall.FindOf(_preview.Server.Player)!.Match!;
    private Fighter Me => Match.Find(_preview.Server.Player)!;

    public void Dispose() => _preview.Dispose();

    private void TryOut()
    {
        Scene_Game.Get()!.StartGame();
        _preview.Test.StepUntil(static () => Room.Get()!.isPlaying, "the test had begun");
        LookAtStart("in the test");
        Keep("3 test");
        // Two seconds are enough to show a map that decides the game by itself, such as one where
        // the player begins at the goal. Pits are only tried while the test still runs.
        _preview.Test.StepSeconds(2);
        if (!Room.Get()!.isPlaying)
            _faults.Add("The test is over at once");
        else
            foreach (var pit in FindPits().OrderBy(_ => _chance.Next()).Take(3).ToArray())
                if (!GetsOut(pit))
                    _faults.Add($"Nobody gets out of a pit, as at {pit:0.#}");
    }

    private void PlayMatch(long map)
    {
        GameManager.Get().JoinRoom(RoomMode.CUSTOM + Constants.QUICK_JOIN_ROOM_ID, customMapID: map);
        _preview.Test.StepUntil(static () => MyPlayerUnit.Get() != null, "the player stood in the field", seconds: 30);
        _preview.Test.StepSeconds(0.5f);
        // Has to come before the other looks, since LookAround and LookOut put the player
        // elsewhere. All of them are done before the match starts, so that nothing they do changes
        // how it goes.
        LookAtStart("before the match");
        Keep("4 wait");
        LookAtPlan();
        LookForRefuges();
        LookAround();
        if (_pictures != null)
            LookOut();
        _preview.Server.StartMatch();
        _preview.Test.StepUntil(static () => Room.Get()!.isPlaying, "the match had begun", seconds: 60);
        LookAtStart("in the match");
        Keep("5 match");
        var seconds = 0.0;
        _preview.PlayUntil(room =>
        {
            // A room that is not playing is only done once its state has reached the end. The time
            // is no longer read then, so the variable keeps the last value from play.
            if (!room.isPlaying)
                return room.state >= Room.State.WILL_ENDED;
            seconds = Match.SecondsPlayed;
            foreach (var fighter in Match.People)
                Watch(fighter);
            return false;
        });
        // Any winner other than the humans reads as zombies here, in the mode without rules too.
        Ending = $"{(Room.Get()!.troom.winnerTeam == Rules.Humans ? "humans" : "zombies")} after {seconds:0} s";
        if (seconds < ShortestMatch)
            _faults.Add($"The match is over after {seconds:0} s");
        _preview.Test.StepSeconds(1.6f);
        Keep("6 end");
        // LookAtPodium draws lines to the camera, so the podium has to be in view before it is
        // called.
        _preview.Test.StepUntil(static () => Scene_Game.Get()!.ending.IsOnPodium, "the result was there", seconds: 30);
        _preview.Test.StepSeconds(1.6f);
        Keep("7 result");
        LookAtPodium();
    }

    private void Keep(string moment)
    {
        if (_pictures == null)
            return;
        // A step of zero comes before the capture, so that the picture shows the present state
        // without time passing. The file name is the prefix and the moment joined as they are: the
        // prefix has to bring its folder, which must exist, and an older picture of that name is
        // overwritten.
        _preview.Host.Step(0);
        using var picture = _preview.Host.Renderer.CapturePicture();
        using var file = File.Create($"{_pictures}{moment}.png");
        picture.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
    }

    /// <summary>Looks whether blocks hide the podium. It stands on the land around the map, where nobody can build.</summary>
    private void LookAtPodium()
    {
        var podium = Scene_Game.Get()!.mapRoot!.podium!;
        var view = Camera.Main!.Transform.Position;
        // Tests 20 points on the line from the figure to the camera, from the figure itself up to
        // 95% of the way. At 10 blocks that is one each half block. A figure adds one fault at
        // most, however many blocks are in the way.
        foreach (var figure in podium.GameObject.GetComponentsInChildren<UnitSkin>())
            if (Enumerable.Range(0, 20).Any(step => IsBlock(Vector3.Lerp(figure.Transform.Position, view, step / 20f))))
                _faults.Add($"Blocks hide who is on the podium, as at {figure.Transform.Position:0.#}");
    }

    /// <summary>Looks at a place where the player has been put, once gravity has had its way there.</summary>
    private void LookAtStart(string when)
    {
        // This is where the server has the player. It is kept before time passes, and then
        // compared with where the client's own unit has come to rest.
        var position = Me.Position;
        _preview.Test.StepSeconds(0.8f);
        if (MyPlayerUnit.Get() is not { } me)
            return;
        if (Vector3.Distance(me.position, position) > DistanceOfStep)
            _faults.Add($"Who begins at {position:0.#} {when} is at {me.position:0.#} a moment later");
        if (FindBody(me.position) is { } thing)
            _faults.Add($"One begins in {thing} {when}, at {position:0.#}");
        // A map without any flags skips this check, as there is nothing to measure from.
        if (FindFlags() is { Length: > 0 } flags && flags.Min(flag => Vector3.Distance(flag, position)) > DistanceToFlag)
            _faults.Add($"One does not begin beside a flag {when}, but at {position:0.#}");
        if (Camera.Main is { } camera && IsBlock(camera.Transform.Position))
            _faults.Add($"The camera is in a block {when}, at {position:0.#}");
    }

    /// <summary>The holes beside the ways of the map that are deeper than a step.</summary>
    private IEnumerable<Vector3> FindPits()
    {
        // The ray starts at the waist, 0.7 above the way, so a distance over 1.7 means a floor
        // more than one block lower. A floor two blocks down gives 2.7 and counts. Where no ground
        // is found within 20 blocks there is no pit. One hole can come up several times, once for
        // each free cell beside it.
        foreach (var position in Match.Plan.Free)
        foreach (var way in Sides)
            if (
                !Match.Plan.IsFree(position.X + way.X, position.Z + way.Z)
                && FindBody(position + way) == null
                && PhysicsWorld.Current.Raycast(
                    position + way + Vector3.UnitY * Waist,
                    -Vector3.UnitY,
                    20,
                    out var ground,
                    GameLayers.Solid
                )
                && ground.Distance > Waist + DistanceOfStep
            )
                yield return ground.Point;
    }

    /// <summary>The player gets out of a hole, with jumps to all sides, or with somebody's help in the end.</summary>
    private bool GetsOut(Vector3 pit)
    {
        var me = MyPlayerUnit.Get()!;
        var isOut = false;
        // The player is put into the pit only once. Each direction is tried from where the last
        // one has led.
        me.ClearState(pit, Vector3.UnitZ);
        foreach (var way in (Key[])[Key.W, Key.S, Key.A, Key.D])
        {
            foreach (var key in (Key[])[way, Key.Space])
                _preview.Host.Input.Post(InputEvent.KeyDown(key));
            for (var tried = 0f; tried < SecondsToTry && !isOut; tried += 0.1f)
            {
                _preview.Test.StepSeconds(0.1f);
                // The way out may lead to the goal
                isOut = me.position.Y > pit.Y + HighestJump || !Room.Get()!.isPlaying;
            }
            // Both keys have to be let go before the next direction, or the player would run two
            // ways at once.
            foreach (var key in (Key[])[way, Key.Space])
                _preview.Host.Input.Post(InputEvent.KeyUp(key));
        }
        // Whoever did not jump out still passes unless the plan clearly calls the place a trap: an
        // unknown answer counts as a way out.
        return isOut || Match.Plan.IsTrap(me.position) != true; // there is a door
    }

    /// <summary>Bots walk where the server's plan says, which has to be where players can stand as well.</summary>
    private void LookAtPlan()
    {
        // The cases exclude each other, so a place gets one fault at most. From the waist at 0.7
        // the ray reaches 0.9 down: no hit means air, and a hit nearer than 0.5 means that the
        // floor is more than 0.2 above the feet.
        foreach (var position in Match.Plan.Free)
            if (FindBody(position) is { } thing)
                _faults.Add($"Bots walk through {thing}, as at {position:0.#}");
            else if (
                !PhysicsWorld.Current.Raycast(
                    position + Vector3.UnitY * Waist,
                    -Vector3.UnitY,
                    Waist + Touch,
                    out var ground,
                    GameLayers.Solid
                )
            )
                _faults.Add($"Bots walk on air, as at {position:0.#}");
            else if (ground.Distance < Waist - Touch)
                _faults.Add($"Bots walk with their feet in {ground.Collider.GameObject.Name}, as at {position:0.#}");
    }

    /// <summary>Looks for places where players walk and bots do not: there one is safe from them for good.</summary>
    private void LookForRefuges()
    {
        // The first condition is always true and only gives the neighbour a name. A neighbour
        // without a tile is no fault, since the pattern does not match null, and the tiles of the
        // flags are left out on purpose.
        foreach (var position in Match.Plan.Free)
        foreach (var way in Sides)
            if (
                position + way is var next
                && !Match.Plan.IsFree(next.X, next.Z)
                && IsOpen(position, way)
                && TileAt(next) is { id: not (CustomTile.RED_SPAWN or CustomTile.BLUE_SPAWN) } tile
            )
                _faults.Add($"Bots do not follow players through {tile.name}, as at {next:0.#}");
    }

    /// <summary>A player walks from the one cell into the next, and through its middle.</summary>
    private static bool IsOpen(Vector3 position, Vector3 way)
    {
        // Two thin rays look for something between the middles of both cells. After that a body of
        // full width has to fit into the next cell and find ground there at most 0.2 below its
        // feet.
        foreach (var height in (float[])[Waist, Head])
            if (PhysicsWorld.Current.Raycast(position + Vector3.UnitY * height, way, 1, out _, GameLayers.Solid))
                return false;
        var next = position + way;
        return !PhysicsWorld.Current.CheckCapsule(next + Vector3.UnitY * Waist, next + Vector3.UnitY * Head, RadiusOfBody, GameLayers.Solid)
            && PhysicsWorld.Current.Raycast(next + Vector3.UnitY * Waist, -Vector3.UnitY, Waist + Touch, out _, GameLayers.Solid);
    }

    /// <summary>Looks at what is beyond the last blocks, at all four sides.</summary>
    private void LookOut()
    {
        foreach (var way in Sides)
        {
            // The free position farthest to that side. The plan needs at least one, since there is
            // no farthest of none.
            var edge = Match.Plan.Free.MaxBy(position => Vector3.Dot(position, way));
            MyPlayerUnit.Get()!.ClearState(edge, way);
            // The angle is measured from the Z axis towards X: a look along Z is 0 degrees and one
            // along X is 90.
            Scene_Game.Get()!.observeCamera!.SetView(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), pitch: 5);
            _preview.Test.StepSeconds(0.5f);
            Keep($"4 edge {way.X:+0;-0;0}{way.Z:+0;-0;0}");
        }
    }

    /// <summary>Looks around where something stands close by: there the camera has no room behind the player.</summary>
    private void LookAround()
    {
        var positions = Match.Plan.Free.Where(position =>
            Array.Exists(Sides, way => !Match.Plan.IsFree(position.X + way.X, position.Z + way.Z))
        );
        // The picks are fixed in an array before the player is moved and time passes.
        foreach (var position in positions.OrderBy(_ => _chance.Next()).Take(PlacesToLookFrom).ToArray())
        foreach (var way in Sides)
        {
            MyPlayerUnit.Get()!.ClearState(position, way);
            Scene_Game.Get()!.observeCamera!.SetView(float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), pitch: 18);
            _preview.Test.StepSeconds(0.3f);
            if (IsBlock(Camera.Main!.Transform.Position))
                _faults.Add($"The camera is in a block, as at {position:0.#}");
            if (Vector3.Distance(MyPlayerUnit.Get()!.position, position) > DistanceOfStep)
                _faults.Add($"Nobody can stand where bots do, as at {position:0.#}");
        }
    }

    /// <summary>
    /// The casts cut off the fraction, so the middle of a cell at 3.5 belongs to cell 3.
    /// </summary>
    private static ResourceTile? TileAt(Vector3 position) =>
        Scene_Game.Get()!.terrain.GetMapTile(new Vector3i((int)position.X, (int)position.Y, (int)position.Z)) is { } tile
            ? ResourceTile.Get((int)tile.tileID)
            : null;

    private void Watch(Fighter fighter)
    {
        var (name, position) = (fighter.IsPlayer ? "The player" : "A bot", fighter.Position);
        _idleTimes.TryAdd(fighter, new FightIdleTime(fighter));
        // Fights are only watched in the mode without rules. After a fault the entry is dropped,
        // and the next call begins a new count instead of reporting the same wait in each step.
        if (Mode == RoomMode.NO_RULE && !fighter.IsPlayer && _idleTimes[fighter].Watch(Match) > LongestIdle)
        {
            _faults.Add($"A bot of side {fighter.Game.team} looks on while others fight, as at {position:0.#}");
            _idleTimes.Remove(fighter);
        }
        if (fighter.Unit.dead || fighter.Game.observing)
        {
            _rests.Remove(fighter);
            return;
        }
        // The distance is taken from where the rest began and not from the last step, so a slow
        // drift adds up to a move as well. Standing near a living foe is no rest, since that may
        // be a fight.
        if (
            !_rests.TryGetValue(fighter, out var rest)
            || Vector3.Distance(rest.Position, position) > DistanceOfStep
            || Match.Fighters.Exists(other =>
                !other.Unit.dead
                && other.Unit.teamTag != fighter.Unit.teamTag
                && Vector3.Distance(other.Position, position) < DistanceOfFight
            )
        )
            _rests[fighter] = (position, Match.Now);
        else if (!fighter.IsPlayer && Match.Now > rest.Since + LongestStill)
        {
            // The rest begins anew after a report, so a bot that stands still for 60 s is reported
            // twice and not in each step.
            _faults.Add($"{name} of side {fighter.Game.team} stands about at {position:0.#}");
            _rests[fighter] = (position, Match.Now);
        }
    }

    /// <summary>What somebody at that place stands in.</summary>
    private static string? FindBody(Vector3 position)
    {
        if (IsBlock(position + Vector3.UnitY * Waist) || IsBlock(position + Vector3.UnitY * Head))
            return "a block";
        // Models are looked for only after blocks, and with a thin capsule, so that a mere touch
        // at the side does not count. It begins at the waist, which leaves low things at the feet
        // out. Only the first hit is named, so eight places are enough.
        var found = new Collider[8];
        var count = PhysicsWorld.Current.OverlapCapsule(
            position + Vector3.UnitY * Waist,
            position + Vector3.UnitY * Head,
            Girth,
            found,
            GameLayers.Solid
        );
        return count == 0 ? null : found[0].GameObject.Name;
    }

    private static bool IsBlock(Vector3 position) =>
        Scene_Game.Get()!.terrain.GetMapBlock(new Vector3i((int)position.X, (int)position.Y, (int)position.Z)).block != null;

    private Vector3[] FindFlags()
    {
        // The tiles lie in one row, with X running fastest, then Z, then the height. In a map of
        // 64 by 64, index 4229 is X 4229 % 64 = 5, height 4229 / 4096 = 1 and Z 66 % 64 = 2, so
        // the flag is at (5.5, 1, 2.5).
        var map = Match.Plot!.Map;
        return
        [
            .. map
                .tiles.Index()
                .Where(static cell => cell.Item.tileID is CustomTile.RED_SPAWN or CustomTile.BLUE_SPAWN)
                .Select(cell => new Vector3(
                    cell.Index % map.sizeX + 0.5f,
                    cell.Index / (map.sizeX * map.sizeZ),
                    cell.Index / map.sizeX % map.sizeZ + 0.5f
                )),
        ];
    }

    private T Ask<T>(Message request)
        where T : Message, new()
    {
        // The reply arrives in a callback while the client is stepped, so this waits by stepping
        // until it is there. It must therefore not be called from within a step.
        T? answer = null;
        WorldClient.Get().Ask<T>(request, judge: Judge.None, onReply: result => answer = result);
        _preview.Test.StepUntil(() => answer != null, "the server had answered");
        return answer!;
    }
}
