/*
 * Makes up a room, its players and six units, and passes them through LoadMap as if a server had
 * sent a welcome. FillWithStandIns prepares the data in order: resources, units, room, login, then
 * the map. The coroutine Show waits for that map before it stills the units and writes fixed
 * values into the controls.
 */
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Matches;

// A match to look at, without any server.
public sealed partial class Scene_Game : IStandIn
{
    /// <summary>
    /// The first seven are dataIDs of units and items; the last two are skills for the player's
    /// equipSkills.
    /// </summary>
    private const int Pip = 100,
        Bao = 101,
        Mina = 102,
        Grub = 2001,
        EggBeret = 51001,
        WindUpKey = 53001,
        Hammer = 32002,
        ThrowsStones = 2,
        Dashes = 19;

    private bool _isShowcase;

    public void FillWithStandIns()
    {
        _isShowcase = true;
        // The resources have to be there before the map is looked up below.
        if (!ResourceManager.Get().loaded)
            ResourceManager.Get().Reload();
        var clothes = new TUnitClothes
        {
            hat = new TItem { dataID = EggBeret },
            back = new TItem { dataID = WindUpKey },
            weapon = new TItem { dataID = Hammer },
        };
        // The arguments are id, name, dataID, x, z, heading in degrees and health out of 100. The
        // first unit is the player's own.
        TUnit[] units =
        [
            Unit(1, "Pip", Pip, 0.2f, 5.6f, 188, 80),
            Unit(2, "민아", Mina, -4.25f, 2, 24, 100, y: 1.6f),
            Unit(3, "Bao", Bao, 3.7f, 2, 230, 40),
            Unit(4, "Grub", Grub, 2, -0.7f, -20, 100),
            Unit(5, "すし太郎", Grub, -1.9f, -0.9f, 12, 100),
            Unit(6, "Nibbles", Grub, -4.3f, -5, 24, 100),
        ];
        units[0].clothes = clothes;
        var troom = new TRoom
        {
            mode = RoomMode.ZOMBIE_INFECTION,
            overrideMode = RoomMode.ZOMBIE_INFECTION,
            state = Room.State.PLAYING,
            maxPlayers = 16,
        };
        // Each unit gets a player whose id is its playerID, the infected ones too.
        foreach (var unit in units)
            troom.players.Add(
                new TPlayer
                {
                    id = unit.playerID,
                    game = new TPlayerGame(),
                    @public = new TPlayerPublic
                    {
                        name = unit.name,
                        avatar = new TItem { dataID = unit.dataID },
                    },
                }
            );
        // Player 0 and units[0] share id 1, so the player who logs in is the one whose unit is
        // welcomed as me. His skills are set before login and room receive him.
        var me = troom.players[0];
        me.game!.equipSkills.AddRange([ThrowsStones, Dashes]);
        GameManager.Get().HandleLoginResult(new LoginResult { player = me });
        _room = new Room(troom, me) { tfield = new TField() };
        resMap = ResourceMap.Get(1);

        var welcome = new WelcomeField { field = _room.tfield, me = units[0] };
        welcome.units.AddRange(units[1..]);
        Run(Show(welcome));
    }

    /// <summary>
    /// Heading 0 looks along +z and 90 along +x: 188 gives a dirX of about -0.14 and a dirZ of
    /// about -0.99, almost straight down the z axis. The team follows from the dataID, so every
    /// Grub is a zombie.
    /// </summary>
    private static TUnit Unit(long id, string name, int dataID, float x, float z, float heading, int hp, float y = 0) =>
        new()
        {
            id = id,
            playerID = id,
            name = name,
            dataID = dataID,
            posX = x,
            posY = y,
            posZ = z,
            hp = hp,
            maxHP = 100,
            moveSpeed = 1000,
            dirX = MathF.Sin(heading * MathF.PI / 180),
            dirZ = MathF.Cos(heading * MathF.PI / 180),
            teamTag = dataID == Grub ? Room.TEAM_ZOMBIE : (uint)Room.TEAM_HUMAN,
        };

    private IEnumerator<Wait?> Show(WelcomeField welcome)
    {
        // The units are reached only after the map has loaded and one more step has passed.
        yield return Run(LoadMap(welcome));
        yield return null;
        foreach (var unit in _units)
            unit.moveEnabled = false; // the picture shows where they are, not where they fall
        observeCamera.SetView(177.2f, observeCamera.rotationXAxis);
        lpad.ball!.AnchoredPosition = new Vector2(28, 50);
        // From here on the values are literals, tied to nothing in the room: the clock does not
        // run, and "Momo" has no unit.
        panelTop.Show(9, 3);
        panelTop.ShowTime("2:14");
        panelFeed.AddKill("Pip", "Nibbles", isBite: false);
        panelFeed.AddKill("すし太郎", "Momo", isBite: true);
        dpadSkillSlot.ShowCount(6);
        dpadSkillSlot2.Enabled = false; // or it would find out that nobody has dashed
        dpadSkillSlot2.ShowCooling(0.4f, 4);
    }
}
