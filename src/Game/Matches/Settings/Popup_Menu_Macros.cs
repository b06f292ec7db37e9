/*
 * Lets the player read the ready-made quick words and edit their own, one side at a time.
 * SelectTab chooses the side and fills both lists; OnEndEdit stores the fields under that side's
 * keys. The static getters need no open popup, since they read straight from the preferences and
 * the translations.
 */
using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The quick words of a match: some that come with the game, and for each side two that the player writes.</summary>
public sealed class Popup_Menu_Macros : UIPopup_Base
{
    public const int MacroCnt = 6,
        CustomMacroCnt = 2,
        Tab_Survivor = 0,
        Tab_Zombie = 1;

    /// <summary>
    /// Each prefix serves twice: as the preference key of the player's text and as the translation
    /// key of its default.
    /// </summary>
    private const string Survivor = "ChatMacro_Custom_",
        Zombie = "ChatMacro_Custom_Zombie_";

    /// <summary>The survivors and the zombies.</summary>
    public Toggle[] tabButtons = [];

    public Text[] presets = [];
    public InputField[] inputs = [];

    private int _tab = Tab_Survivor;

    private string CustomKey => _tab == Tab_Zombie ? Zombie : Survivor;

    /// <summary>
    /// Story modes are tested first, before the mode is compared with a single value.
    /// </summary>
    public static string GetSurvivorMacro(int mode, int i) =>
        mode switch
        {
            _ when RoomMode.isStoryMode(mode) => Preset("ChatMacro_Story_", i),
            RoomMode.NEW_ESCAPE => Preset("ChatMacro_NewEscape_", i),
            _ => Preset("ChatMacro_", i),
        };

    public static string GetZombieMacro(int mode, int i) =>
        Preset(mode == RoomMode.NEW_ESCAPE ? "ChatMacro_NewEscape_Zombie_" : "ChatMacro_Zombie_", i);

    public static string GetSurvivorCustomMacro(int i) => Custom(Survivor, i);

    public static string GetZombieCustomMacro(int i) => Custom(Zombie, i);

    public void SelectTab(int tab)
    {
        Play_Sub();
        // Must be set before the inputs are filled, because CustomKey depends on it.
        _tab = tab;
        foreach (var (i, button) in tabButtons.Index())
            button.SetWithoutNotify(i == tab);
        foreach (var (i, text) in presets.Index())
            text.Text = tab == Tab_Zombie ? GetZombieMacro(0, i) : GetSurvivorMacro(0, i);
        foreach (var (i, input) in inputs.Index())
            input.SetWithoutNotify(Custom(CustomKey, i));
    }

    /// <summary>Stores both fields of the side. An emptied or blank one shows its default again.</summary>
    public void OnEndEdit()
    {
        foreach (var (i, input) in inputs.Index())
        {
            var text = BadWordFilter.FilterString(input.Text.Trim());
            // Text equal to the default is stored as empty, and Custom then falls back to Preset.
            // Text that merely matched it would otherwise stay in the old language after a switch.
            Preferences.Set(Key(CustomKey, i), text == Preset(CustomKey, i) ? "" : text); // a default follows the language
            input.SetWithoutNotify(Custom(CustomKey, i));
        }
        Preferences.Flush();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SelectTab(Tab_Survivor);
    }

    private static string Preset(string key, int i) => LocalizerUtility.L(Key(key, i));

    private static string Custom(string key, int i) => Preferences.GetText(Key(key, i)) is { Length: > 0 } own ? own : Preset(key, i);

    /// <summary>
    /// Keys count from 1: index 0 of the survivors gives "ChatMacro_Custom_1", index 1 of the
    /// zombies "ChatMacro_Custom_Zombie_2".
    /// </summary>
    private static string Key(string key, int i) => key + (i + 1).ToString(CultureInfo.InvariantCulture);
}
