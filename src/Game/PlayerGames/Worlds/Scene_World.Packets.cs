/*
 * Turns events from the server connections into changes in the world. HandleEvent first settles
 * lost or failed connections, then lets the base class see the event, and goes on only when
 * packets are not being gathered. Opened packets go through HandlePacket, which looks up the unit
 * or drop item by id and passes the work to the unit, drop item and terrain code. A UnitUpdated
 * that comes raw takes the same path as an opened one, through HandleUpdate.
 */
namespace Hubbub.Game.PlayerGames;

// What the game's server says, on either connection.
public partial class Scene_World
{
    private const float SaySeconds = 4.5f;

    /// <summary>With a number behind it, it is an emotion.</summary>
    private const char EmotionMark = '!';

    /// <summary>Tells what one can do with the tile that was put or chosen last.</summary>
    public GameObject panelHarvestTime = null!;

    public Engine.UI.Text txtHarvestTime = null!;

    public override void HandleEvent(GameEvent e)
    {
        // These cases return before the base class and the gathering check, so a loss is told even
        // while packets are held back. During leaving, a plain disconnect matches none of them and
        // runs on to the base.
        switch (e.type)
        {
            case GameEventType.SOCKET_DISCONNECTED when !_isLeaving:
                TellLoss("AlertServerDisconnected", Reload);
                return;
            case GameEventType.SOCKET_CONNECT_FAILED when !_isLeaving:
                TellLoss("AlertConnectFailed", _wasReloaded ? GoHome : Reload); // or it would go round for ever
                return;
            case GameEventType.SOCKET_CONNECT_FAILED: // home has gone, too
                ReturnToLogin();
                return;
        }
        base.HandleEvent(e);
        if (gatheringPackets)
            return;
        switch (e.type)
        {
            // Must stand before the general packet case, since the first match wins; joins and
            // leaves thus reach the room but neither HandlePacket nor the terrain.
            case GameEventType.SOCKET_GOT_PACKET when e.args[0] is Packet { type: Packet.Type.PlayerJoined or Packet.Type.PlayerLeft }:
                Room.Get()?.HandleEvent(e); // units read there which clan a player belongs to
                break;
            case GameEventType.SOCKET_GOT_PACKET:
                HandlePacket((Packet)e.args[0]!);
                // The terrain hears of the packet after the scene has acted on it, so a
                // WelcomeField has already been through HandleField by then.
                terrain.HandleEvent(e);
                break;
            case GameEventType.SOCKET_GOT_RAW_PACKET when e.args[0] is UnitUpdated updated:
                HandleUpdate(updated);
                break;
            case GameEventType.WORLD_TILE_SELECTED:
                ShowTile(e.args[0] as TGameMapTile);
                break;
        }
    }

    private void HandlePacket(Packet packet)
    {
        // A packet whose guard fails is dropped silently: leaving or removal of an unknown id does
        // nothing, and a drop item already lying there is not made twice.
        switch (packet.Opened)
        {
            case Say say:
                HandleSay(say);
                break;
            case WelcomeField field:
                HandleField(field);
                break;
            case UnitJoined { unit: { } unit }:
                JoinUnit(unit);
                break;
            case UnitLeft left when GetUnitByID(left.unitID) is { } unit:
                DestroyUnit(unit);
                break;
            case UnitMove move:
                HandleUnitMove(move);
                break;
            case UnitUpdated updated:
                HandleUpdate(updated);
                break;
            case DropItemAdded { dropItem: { } item } added when GetDropItemByID(item.id) == null:
                CreateDropItem(item, added.erupt);
                break;
            case DropItemRemoved removed when GetDropItemByID(removed.dropItemID) is { } item:
                HandleRemoved(item);
                break;
            case PutMapTile put:
                terrain.PutBlock(put.tile, new Vector3i(put.posX, put.posY, put.posZ), sendPacket: false);
                break;
        }
    }

    private void HandleUpdate(UnitUpdated updated)
    {
        // Never creates a unit; a record for an unknown id is ignored until UnitJoined or a new
        // field brings it.
        if (updated.unit is { } record)
            GetUnitByID(record.id)?.HandleTUnit(record, updated.fixPosition);
    }

    private void HandleSay(Say say)
    {
        if (GetUnitByPlayerID(say.playerID) is not { } unit)
            return;
        // "!3" shows emotion 3, while "!hello" does not parse and is spoken as it stands, mark
        // included.
        if (say.text.StartsWith(EmotionMark) && int.TryParse(say.text.AsSpan(1), out var emotion))
            unit.SayEmotion(emotion);
        else
            unit.Say(null, say.text, Color.Black, enableLongText: false, SaySeconds);
    }

    private void HandleRemoved(WorldDropItem item)
    {
        _dropItems.Remove(item.tdropItem.id);
        // Place and picture are read before the item is destroyed below. With a count of 1 the
        // delay is 0 × 0.08, so the flight starts without a pause.
        if (CanvasPointOf(item.Transform.Position) is { } at)
            PlayFXGetItem(null, at, 1, PickUpPause, item.picture.Sprite);
        item.Destroy();
    }

    private void ShowTile(TGameMapTile? tile)
    {
        var text = "";
        if (tile is { completedAt: > 0 })
        {
            // With completedAt 100 and serverTime 40 it says 60 seconds; anything below 1, the
            // past included, counts as harvested.
            var seconds = (int)(tile.completedAt - WorldClient.Get().serverTime);
            text = seconds < 1 ? LocalizerUtility.L("World_Harvested") : LocalizerUtility.L("World_HarvestIn", Utility.BeautyTime(seconds));
        }
        // Looked up after the time because a sign or a door replaces the harvest text. No tile, or
        // one with nothing to say, leaves the text empty and hides the panel.
        var row = tile is { tileID: > 0 } ? ResourceTile.Get((int)tile.tileID) : null;
        if (row?.ContainsTag(Tag.TILE_SIGN) == true)
            text = LocalizerUtility.L("World_Sign");
        else if (row?.ContainsTag(Tag.TILE_DOOR) == true)
            text = LocalizerUtility.L("World_Door");
        txtHarvestTime.Text = text;
        panelHarvestTime.SetActive(text != "");
    }
}
