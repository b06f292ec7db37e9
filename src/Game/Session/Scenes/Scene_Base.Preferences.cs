using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// The preferences hold the only key to a guest's account, so the player hears when something happens to them.
public abstract partial class Scene_Base
{
    /// <summary>Waits for the end of a match, and for other alerts.</summary>
    private void ReportPreferenceTrouble()
    {
        var game = GameManager.Get();
        if (!Host.Current.Preferences.HasTrouble || isMatch || game.GetPopup<Popup_Alert>() != null)
            return;
        var key = Host.Current.Preferences.TakeTrouble() switch
        {
            PreferenceTrouble.Restored => "AlertPreferencesRestored",
            PreferenceTrouble.Lost => "AlertPreferencesLost",
            _ => "AlertPreferencesNotSaved",
        };
        game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L(key, Host.Current.Options.DataFolder));
    }
}
