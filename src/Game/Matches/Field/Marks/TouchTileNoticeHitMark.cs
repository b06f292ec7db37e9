using Hubbub.Engine.Input;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>A sign on a map that players build. Its makers write on it, players read it.</summary>
public sealed class TouchTileNoticeHitMark : Component, IReadHitMark
{
    // How it is read: over the world, or as a briefing with a picture
    public bool showCenterLabel = true;
    public bool showBriefing;
    public string sprite = "";
    public float duration = 5;

    private Popup_Input? _editor;
    private Routine? _opening;

    public void OnHit(in DamagePackage pack)
    {
        if (pack.unit is not { isLocalPlayer: true } unit)
            return;
        unit.disableAttackAnimation = false;
        if (Scene_Game.Get() is not { } scene || GetComponentInParent<TerrainTileObject>() is not { } place)
            return;
        if (scene.terrain.GetMapTile(place.pos) is not { } tile)
            return;
        if (Room.Get()?.isPlaying == true)
            Read(tile.noticeText);
        else if (!_editor.IsAlive() && _opening is not { IsRunning: true })
            _opening = Run(WriteOnceLetGo(scene.terrain, place.pos));
    }

    /// <summary>The key that strikes would write into the field as long as it is held.</summary>
    private IEnumerator<Wait?> WriteOnceLetGo(WorldTerrain terrain, Vector3i pos)
    {
        while (Inputs.IsHeld(PlayerControls.KeyOf(PadKey.Shot)))
            yield return null;
        Write(terrain, pos, terrain.GetMapTile(pos)?.noticeText ?? "");
    }

    private void Read(string notice)
    {
        if (notice == "")
            return;
        if (showCenterLabel)
            GameManager.Get().ShowCenterLabel(notice, Color.White);
        if (showBriefing)
            Scene_Game.Get()?.ShowBriefing(sprite, RichText.Escape(notice), duration);
    }

    private void Write(WorldTerrain terrain, Vector3i pos, string notice)
    {
        _editor = GameManager.Get().ShowPopup<Popup_Input>();
        _editor.allowsEmpty = true;
        _editor.Initialize(
            "",
            notice,
            text =>
            {
                terrain.GetMapTile(pos)?.noticeText = text; // the server may have sent another record of the tile meanwhile
                EdgeClient
                    .Get()
                    .SendPacket(
                        new PutMapTileNoticeText
                        {
                            posX = pos.x,
                            posY = pos.y,
                            posZ = pos.z,
                            text = text,
                        }
                    );
                return true;
            },
            Limits.MapNotice,
            setFocus: false
        );
    }
}
