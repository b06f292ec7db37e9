/*
 * Uses a costume's skill beside the first foe of a story match and waits for the server's word
 * that this very skill has hit. The player is placed by hand, and the server gets a moment to
 * learn of it before the skill is used.
 */
using System.Numerics;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Session;
using network;

namespace Hubbub.Game.Tests.Matches;

/// <summary>The skills of costumes, against foes whom no player steers.</summary>
public sealed class TrickTests : IDisposable
{
    private readonly SignInWorld _world = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(11)]
    [InlineData(1002)]
    [InlineData(16)]
    [InlineData(17)]
    public void ATrickHurtsWhoeverComesIntoIt(int skill)
    {
        _world.SignUp("Pip");
        _world.Tap();
        _world.BeginMatch(RoomMode.PVE_01_1);
        var me = MyPlayerUnit.Get()!;
        me.Transform.Position += new Vector3(0, 0, 4); // the first wave waits for some steps
        MovableUnit? foe = null;
        _world.Host.StepUntil(
            () => (foe = Scene_Game.Get()!.units.FirstOrDefault(unit => unit.type == UnitType.ENEMY)) != null,
            "a foe came",
            60
        );
        var hurt = false;
        // Listens before the skill is used, so that no early hit is missed. The message may come
        // wrapped in a Packet or bare, and both are accepted.
        EdgeClient
            .Get()
            .AddListener(
                new Listener(e =>
                    hurt |= (e.args[0] is Packet packet ? packet.Open() : e.args[0]) is UnitAttacked hit && hit.dataSkillID == skill
                )
            );
        me.Transform.Position = foe!.position + new Vector3(0, 0, 2);
        _world.Host.StepSeconds(0.2f); // the server knows by then that they are near each other
        me.UseSkill(skill, foe.position + new Vector3(0, 0.5f, 0));
        _world.Host.StepUntil(() => hurt, "it hurt", 1.5f);
    }
}
