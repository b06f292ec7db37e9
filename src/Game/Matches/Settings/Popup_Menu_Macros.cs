using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The quick words of a match: some that come with the game, and for each side two that the player writes himself.</summary>
public sealed class Popup_Menu_Macros : UIPopup_Base
{
    public const int MacroCnt = 6,
        CustomMacroCnt = 2;

    private const string Survivor = "ChatMacro_Custom_",
        Zombie = "ChatMacro_Custom_Zombie_";

    /// <summary>The survivors and the zombies.</summary>
    public Toggle[] tabButtons = [];

    public Text[] presets = [];
    public InputField[] inputs = [];

    private bool _isZombie;

    public static string GetSurvivorMacro(int mode, int i) =>
        Preset(
            RoomMode.isStoryMode(mode) ? "ChatMacro_Story_"
                : mode == RoomMode.NEW_ESCAPE ? "ChatMacro_NewEscape_"
                : "ChatMacro_",
            i
        );

    public static string GetZombieMacro(int mode, int i) =>
        Preset(mode == RoomMode.NEW_ESCAPE ? "ChatMacro_NewEscape_Zombie_" : "ChatMacro_Zombie_", i);

    public static string GetSurvivorCustomMacro(int i) => Custom(Survivor, i);

    public static string GetZombieCustomMacro(int i) => Custom(Zombie, i);

    public override void Initialize()
    {
        base.Initialize();
        Show(isZombie: false);
    }

    public void SelectTab(int tab)
    {
        GameManager.Get().Play_Sub();
        Show(tab == 1);
    }

    /// <summary>The player has left a field. One that he emptied says again what it said at first.</summary>
    public void OnEndEdit()
    {
        foreach (var (i, input) in inputs.Index())
        {
            Preferences.Set(Key(_isZombie ? Zombie : Survivor, i), BadWordFilter.FilterString(input.Text.Trim()));
            input.SetWithoutNotify(Custom(_isZombie ? Zombie : Survivor, i));
        }
        Preferences.Flush();
    }

    private void Show(bool isZombie)
    {
        _isZombie = isZombie;
        foreach (var (i, tab) in tabButtons.Index())
            tab.SetWithoutNotify(i == 1 == isZombie);
        foreach (var (i, text) in presets.Index())
            text.Text = isZombie ? GetZombieMacro(0, i) : GetSurvivorMacro(0, i);
        foreach (var (i, input) in inputs.Index())
            input.SetWithoutNotify(Custom(isZombie ? Zombie : Survivor, i));
    }

    private static string Preset(string key, int i) => LocalizerUtility.L(Key(key, i));

    private static string Custom(string key, int i) => Preferences.GetText(Key(key, i)) is { Length: > 0 } own ? own : Preset(key, i);

    private static string Key(string key, int i) => key + (i + 1).ToString(CultureInfo.InvariantCulture);
}
