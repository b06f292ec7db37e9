using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The others in the room: who they are, and how they fare.</summary>
public sealed class Panel_Players : EventBehaviour
{
    private const int Ticks = 5;
    private const float Faint = 0.2f;

    /// <summary>Each row has a Face, a Name, a Master's mark, ticks for the health below Health, and Hungry for those who have other worries.</summary>
    public UITableView tablePlayers = null!;

    public Color name;
    public Color zombieName;

    private readonly List<TPlayer> _players = [];
    private readonly UITableView.ItemDelegate _fill;

    public Panel_Players() => _fill = Fill;

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.UNIT_UPDATED && e.args[0] is MovableUnit { type: UnitType.PLAYER })
            Refresh();
    }

    public override void Refresh()
    {
        if (Scene_Game.Get() is not { } scene)
            return;
        var (room, me) = (scene.room, scene.room.myTRoomPlayer.id);
        _players.Clear();
        if (room.mode != RoomMode.TOWN && !room.isPVEMode)
            foreach (var player in room.troom.players)
                if (player.id != me)
                    _players.Add(player);
        GameObject.SetActive(_players.Count > 0);
        tablePlayers.Initialize(_players.Count, _fill);
    }

    private void Fill(int index, GameObject cell)
    {
        var player = _players[index];
        var unit = Scene_Game.Get()?.GetUnitByPlayerID(player.id);
        var isZombie = unit?.isZombie == true;
        cell.Get<PlayerFace>("Face")!.Show(player, isZombie ? unit!.resUnit : null);
        var label = cell.Get<Text>("Name")!;
        (label.Text, label.Color) = (player.@public?.name ?? "", isZombie ? zombieName : name);
        cell.Get("Hungry")!.SetActive(isZombie);
        var health = cell.Get("Health")!;
        health.SetActive(!isZombie);
        for (var i = 0; i < Ticks; i++)
            health.Transform.Children[i].GameObject.GetComponent<Panel>()!.Alpha =
                unit == null || (long)unit.tunit.hp * Ticks > (long)unit.tunit.maxHP * i ? 1 : Faint;
    }
}
