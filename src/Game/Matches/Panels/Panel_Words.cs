using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Account;
using Hubbub.Game.Core;
using Hubbub.Game.Network;
using Hubbub.Game.Settings;
using Hubbub.Game.Units;
using network;

namespace Hubbub.Game.Matches;

/// <summary>A sheet with quick words, or with emotions, and a line for whatever else there is to say.</summary>
[Rectangle]
public sealed class Panel_Words : Component
{
    // In a message, quick words are only a number: everybody reads them in his own language
    private const string Macro = "/macro", ZombieMacro = "/zmacro", Emotion = "/e";

    /// <summary>Stays hidden; the buttons are copies of it.</summary>
    public Button prefabWord = null!;

    /// <summary>None on the sheet of emotions.</summary>
    public InputField? input;

    private readonly List<Button> _buttons = [];

    /// <summary>Quick words in the reader's language, and any other text as it is.</summary>
    public static string Translate(string text) => text.Split(' ') switch
    {
        [Macro, var number] => LocalizerUtility.L($"ChatMacro_{number}"),
        [ZombieMacro, var number] => LocalizerUtility.L($"ChatMacro_Zombie_{number}"),
        _ => text,
    };

    /// <summary>The emotion that a message asks for; 0 for a message that says something.</summary>
    public static int EmotionOf(string text) => text.Split(' ') is [Emotion, var number] && int.TryParse(number, out var id) ? id : 0;

    public void Toggle()
    {
        GameObject.SetActive(!GameObject.ActiveSelf);
        if (!GameObject.ActiveSelf) return;
        foreach (var button in _buttons) button.GameObject.Destroy();
        _buttons.Clear();
        if (input != null) AddMacros();
        else AddEmotions();
    }

    /// <summary>The player has typed something.</summary>
    public void Submit(string text)
    {
        if (text.Trim() != "") Send(text.Trim());
        input!.SetWithoutNotify("");
    }

    private void AddMacros()
    {
        var isZombie = MyPlayerUnit.Get()?.isZombie == true;
        var code = isZombie ? ZombieMacro : Macro;
        for (var i = 1; i <= Popup_Menu_Macros.MacroCnt; i++) Add($"{code} {i}").Label = Translate($"{code} {i}");
        for (var i = 0; i < Popup_Menu_Macros.CustomMacroCnt; i++)
        {
            var own = isZombie ? Popup_Menu_Macros.GetZombieCustomMacro(i) : Popup_Menu_Macros.GetSurvivorCustomMacro(i);
            Add(own).Label = own;
        }
    }

    private void AddEmotions()
    {
        foreach (var item in MyPlayer.Get()?.bag ?? [])
            if (item.GetData() is { type: ResourceItem.Type.AVATAR_EMOTION } emotion)
                Add($"{Emotion} {emotion.id}").GetComponentInChildren<Image>(includeInactive: true)!.Sprite = emotion.sprite;
    }

    private Button Add(string message)
    {
        var button = prefabWord.Clone(prefabWord.Transform.Parent, active: true);
        button.Clicked.Set(() => Send(message));
        _buttons.Add(button);
        return button;
    }

    private void Send(string text)
    {
        GameManager.Get().PlayClick_Default();
        EdgeClient.Get().SendPacket(new Say { text = text });
        GameObject.SetActive(false);
    }
}
