/*
 * Shows the game's popups, toasts and loading screen with sample content, one public method for
 * each case, nearly all through the one GameManager. Answers to questions, inputs and selections
 * come back in callbacks that pass them to Toast, so that one sees what was reported.
 */
using Hubbub.Engine.Maths;

namespace Hubbub.Workshop;

/// <summary>Opens every dialog of the game, alone or in a stack that Escape takes down from the top.</summary>
public sealed class DialogsPage : Scene_Base
{
    private static GameManager Game => GameManager.Get();

    public override bool OnBackPressed()
    {
        // The base gets the first chance to use the key; the page is left only when it declines.
        // The caller hears true in both cases.
        if (!base.OnBackPressed())
            BackKey.Leave();
        return true;
    }

    public void Tell() => Game.SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("AlertContainsBadWord"));

    public void Ask() => Game.SpawnPopup_Alert(Popup_Alert.Type.YES_NO, LocalizerUtility.L("Popup_Logout"), answer => Toast($"{answer}"));

    public void Write() =>
        Game.ShowPopup<Popup_Input>()!
            .Initialize(
                "",
                "",
                value =>
                {
                    Toast(value);
                    return true;
                },
                16,
                setFocus: true
            );

    public void Help() => Game.ShowPopup<Popup_Help>().Initialize("Infection", null);

    public void Toast(string text) => Game.ShowToast(text);

    public void Label() => Game.ShowPopup<Popup_CenterLabel>().Initialize("Mina threw you a melon", Color.White);

    public void Speak() =>
        Game.SpawnPopup_Normal<Popup_Briefing>().Initialize("Models/Cast/Mina#head", "Careful! The zombies are queueing.", 3);

    public void Choose()
    {
        string[] places = ["Seoul", "Tokyo", "Frankfurt"];
        // A negative index means that no place was chosen, and must not reach the array.
        Game.ShowPopup<Popup_Select>()!.Initialize("Where shall we play?", "", places, index => Toast(index < 0 ? "…" : places[index]));
    }

    public void Wait()
    {
        ShowLoading();
        this.Run(HideLoading, 2);
    }

    public void Stack()
    {
        // Counts down so that 1/3 is opened last and is the first to be closed.
        for (var i = 3; i > 0; i--)
            Game.SpawnPopup_Alert(Popup_Alert.Type.OK, $"{i}/3");
    }
}
