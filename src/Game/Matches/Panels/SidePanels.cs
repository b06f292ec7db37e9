/*
 * Keeps at most one list open and marks it by its tab, which can't be pressed meanwhile. Whatever
 * opens a list ends in Select, which takes the panel to show, or null for none. ShowFirst picks by
 * the room's state, achievements before block limits before players, and Refresh falls back on it
 * when the open list has nothing to show any more.
 */
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>Below the small map stands one of three lists, with a tab for each that has something to show.</summary>
[Rectangle]
public sealed class SidePanels : Component
{
    public Panel_Players panelPlayers = null!;
    public Panel_BlockLimits panelBlockLimits = null!;
    public Panel_ModeAchievements panelModeAchievements = null!;
    public Button togglePlayers = null!;
    public Button toggleBlockLimits = null!;
    public Button toggleModeAchievements = null!;

    public void ShowBlockLimits() => Select(panelBlockLimits);

    public void ShowAchievements() => Select(panelModeAchievements);

    /// <summary>In PvE there is nobody to list.</summary>
    public void ShowPlayers(Room room)
    {
        // Null closes all three lists; the tabs are then hidden too, so that none can be opened by
        // hand.
        Select(room.isPVEMode ? null : panelPlayers);
        if (!room.isPVEMode)
            return;
        togglePlayers.SetActive(false);
        toggleBlockLimits.SetActive(false);
        toggleModeAchievements.SetActive(false);
    }

    public void ShowFirst(Room room)
    {
        if (HasAchievements(room))
            ShowAchievements();
        else if (room.isBuilding)
            ShowBlockLimits();
        else
            ShowPlayers(room);
    }

    /// <summary>A tab that appears is chosen; the list of one that goes gives way.</summary>
    public void Refresh(Room room)
    {
        // Read before SetActive overwrites them below: the tabs themselves remember the last
        // state, and comparing with it finds a tab that has just appeared.
        var hadLimits = toggleBlockLimits.GameObject.ActiveSelf;
        var hadAchievements = toggleModeAchievements.GameObject.ActiveSelf;
        var hasLimits = room.isBuilding;
        var hasAchievements = HasAchievements(room);
        toggleBlockLimits.SetActive(hasLimits);
        toggleModeAchievements.SetActive(hasAchievements);
        // Say building ends while the block limits are open and achievements stay as they were:
        // hasLimits is false and that panel is active, so ShowFirst chooses anew. With the players
        // open instead, nothing is selected.
        if (hasAchievements && !hadAchievements)
            ShowAchievements();
        else if (hasLimits && !hadLimits)
            ShowBlockLimits();
        else if (!hasLimits && panelBlockLimits.GameObject.ActiveSelf || !hasAchievements && panelModeAchievements.GameObject.ActiveSelf)
            ShowFirst(room);
    }

    /// <summary>
    /// The state is tested first because game is dereferenced without a null check; before PLAYING
    /// it is not touched.
    /// </summary>
    private static bool HasAchievements(Room room) => room.state >= Room.State.PLAYING && room.myTRoomPlayer.game!.achievements.Count > 0;

    private void Select(Component? chosen)
    {
        Show(panelPlayers, togglePlayers);
        Show(panelBlockLimits, toggleBlockLimits);
        Show(panelModeAchievements, toggleModeAchievements);

        void Show(Component panel, Button tab)
        {
            panel.GameObject.SetActive(panel == chosen);
            tab.Interactable = panel != chosen;
        }
    }
}
