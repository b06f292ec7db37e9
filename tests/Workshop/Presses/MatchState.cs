/*
 * Turns the state of a running match into dictionaries of plain text, in which the client's and
 * the server's entries stand under the same keys and in the same form. Both sides pass their unit,
 * player record and bag through Describe, then add the numbers, drops, blocks and furniture from
 * their own sources. The client's full account also holds entries that the server's lacks, such as
 * open windows and the view. The player must be in a match before any of this is called, as the
 * lookups do not allow for null.
 */
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Workshop;

/// <summary>What a press in a match can change for longer than a moment, by names, as the client has it or the server.</summary>
internal static class MatchState
{
    /// <summary>
    /// The client is asked for ids 0 to 255 only, while the server lists whatever its own array
    /// holds.
    /// </summary>
    private const int Variables = 256;

    /// <summary>The client's records of the player.</summary>
    public static Dictionary<string, string> OfPlayer() =>
        Describe(
            Scene_Game.Get()!.myPlayerUnit!.tunit,
            Room.Get()!.myTRoomPlayer,
            Room.Get()!.myTRoomPlayerItems.Select(static item => item.titem)
        );

    /// <summary>All that the client knows, also what only the player's side does, such as open windows.</summary>
    public static Dictionary<string, string> OfClient(Preview preview)
    {
        var scene = Scene_Game.Get()!;
        var state = OfPlayer();
        // Zeros are left out, so a variable set back to zero looks like one never set. If only
        // number 3 holds 1, the text is "3=1".
        state["numbers"] = Join(
            Enumerable.Range(0, Variables).Where(id => scene.GetFieldVar(id) != 0).Select(id => $"{id}={scene.GetFieldVar(id)}")
        );
        // Sorted, so that the order in which objects are found makes no difference.
        state["drops"] = Join(preview.Host.Objects.FindAll<DropItem>().Select(static drop => drop.tdropItem.id).Order());
        // Adds up the counts of kinds above 0: with 9 of kind 0, 4 of kind 1 and 3 of kind 2 it
        // gives 7.
        state["blocks"] = $"{scene.terrain.tileCnt.Where(static kind => kind.Key > 0).Sum(static kind => kind.Value)}";
        state["furniture"] = $"{MyBuilder.singleton?.placedRoot.Children.Count}";
        state["open"] = Join(
            preview.Host.Objects.FindAll<IKeyLayer>().Where(static layer => layer.TakesKeys).Select(static layer => layer.GetType().Name)
        );
        state["chosen"] = Join(
            preview.Host.Objects.FindAll<Toggle>().Where(static toggle => toggle.IsOn).Select(static toggle => toggle.Name)
        );
        // Empty when nothing is reached, or when what is reached is no component.
        state["reached"] = $"{(preview.Host.Interface.Focus.Reached as Component)?.Name}";
        state["marked"] = Join(
            preview
                .Host.Objects.FindAll<Panel>()
                .Where(static panel => panel.Name == "objSelected")
                .Select(static panel => panel.Transform.Position)
        );
        state["view"] = $"{scene.cameraType} {Panel_TownAutoAttackButton.OnAutoAttack} {AutoAttackButton.OnAutoAttack}";
        return state;
    }

    public static Dictionary<string, string> OfServer(Preview preview)
    {
        var (server, player) = (preview.Server.Server, preview.Server.Player);
        var match = server.Hall.FindOf(player)!.Match!;
        var me = match.Find(player)!;
        var state = Describe(me.Unit, me.RoomRecord, me.RoomRecord.gameBag?.items ?? []);
        var welcome = new WelcomeField { field = new TField() };
        // Fills the empty message, so it must come before the variables and drops are read from
        // it.
        match.Things.Describe(welcome);
        var variables = Utility.LoadProtobuf<TFieldVariables>(welcome.variablesData!, decompress: true).values;
        state["numbers"] = Join(variables.Index().Where(static each => each.Item != 0).Select(static each => $"{each.Index}={each.Item}"));
        state["drops"] = Join(welcome.dropItems.Select(static drop => drop.id).Order());
        state["blocks"] = $"{match.Plot?.Map.tiles.Count(static tile => tile.tileID > 0) ?? 0}";
        state["furniture"] = $"{match.Plot?.Objects.Count ?? 0}";
        return state;
    }

    /// <summary>
    /// Missing parts become empty text. Buffs are sorted, but skills and bag keep their order, so a
    /// swap of two items shows as a change.
    /// </summary>
    private static Dictionary<string, string> Describe(TUnit unit, TPlayer player, IEnumerable<TItem> bag) =>
        new()
        {
            ["kind of unit"] = $"{unit.dataID}",
            ["side"] = $"{unit.teamTag}",
            ["lying"] = $"{unit.dead}",
            ["health"] = $"{unit.hp} of {unit.maxHP}",
            ["weapon"] = $"{unit.clothes?.weapon?.dataID}",
            ["buffs"] = Join((unit.buffs?.buffs ?? []).Select(static buff => buff.dataID).Order()),
            ["skills"] = Join(player.game?.equipSkills ?? []),
            ["looking on"] = $"{player.game?.observing}",
            ["bag"] = Join(bag.Select(static item => $"{item.count} x {item.dataID}")),
        };

    private static string Join<T>(IEnumerable<T> parts) => string.Join(", ", parts);
}
