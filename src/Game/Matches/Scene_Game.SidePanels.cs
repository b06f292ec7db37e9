/*
 * Keeps at most one of the three lists open. Every choice ends in SelectSidePanel, which opens one
 * panel, closes the others and makes the open one's tab unpressable. RefreshSidePanels compares
 * the room with the tabs now on screen, so the tabs themselves are the memory of what was offered
 * before.
 */
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

// Below the small map stands one of three lists, with a tab for each that has something to show.
public sealed partial class Scene_Game
{
    public Panel_Players panelPlayers = null!;
    public Panel_BlockLimits panelBlockLimits = null!;
    public Panel_ModeAchievements panelModeAchievements = null!;
    public Button togglePlayers = null!;
    public Button toggleBlockLimits = null!;
    public Button toggleModeAchievements = null!;

    /// <summary>
    /// The state is tested first, so game is not touched before the match is playing. The
    /// comparison relies on the order of the states.
    /// </summary>
    private bool hasModeAchievements => room.state >= Room.State.PLAYING && room.myTRoomPlayer.game!.achievements.Count > 0;

    public void ToggleBlockLimits() => SelectSidePanel(panelBlockLimits);

    public void ToggleModeAhievements() => SelectSidePanel(panelModeAchievements);

    public void TogglePlayers()
    {
        // Null equals no panel, so in PvE all three lists close; the tabs would then be pressable,
        // and are hidden as well.
        SelectSidePanel(room.isPVEMode ? null : panelPlayers);
        if (room.isPVEMode)
            Hide([togglePlayers.GameObject, toggleBlockLimits.GameObject, toggleModeAchievements.GameObject]);
    }

    private void SelectFirstSidePanel()
    {
        if (hasModeAchievements)
            ToggleModeAhievements();
        else if (room.isBuilding)
            ToggleBlockLimits();
        else
            TogglePlayers();
    }

    /// <summary>A tab that appears is chosen; the list of one that goes gives way.</summary>
    private void RefreshSidePanels()
    {
        // Read before the SetActive calls below overwrite them. If building begins, hadLimits is
        // false and hasLimits true, which opens the block limits.
        var hadLimits = toggleBlockLimits.GameObject.ActiveSelf;
        var hadAchievements = toggleModeAchievements.GameObject.ActiveSelf;
        var hasLimits = room.isBuilding;
        var hasAchievements = hasModeAchievements;
        toggleBlockLimits.SetActive(hasLimits);
        toggleModeAchievements.SetActive(hasAchievements);
        // Achievements win if both tabs appear at once. Without a new tab, the open list changes
        // only if its own tab has gone.
        if (hasAchievements && !hadAchievements)
            ToggleModeAhievements();
        else if (hasLimits && !hadLimits)
            ToggleBlockLimits();
        else if (!hasLimits && panelBlockLimits.GameObject.ActiveSelf || !hasAchievements && panelModeAchievements.GameObject.ActiveSelf)
            SelectFirstSidePanel();
    }

    private void SelectSidePanel(Component? chosen)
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
