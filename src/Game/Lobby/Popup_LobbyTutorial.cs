using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>
/// Shows a newcomer the way to his first match: he touches the real buttons, one after the other, while the rest lies in the dark. It begins
/// when the news were read, once for each player, and ends early when something on the way is not there.
/// </summary>
public sealed class Popup_LobbyTutorial : UIPopup_Base
{
    public Spotlight spotlight = null!;
    public Panel dialogue_Box = null!;
    public Text txt_dialogue = null!;
    public Button buttonNext = null!;

    private bool _isNext;

    private static string ClearKey => $"Lobby_Tutorial_Clear_{MyPlayer.Get()?.id}";

    /// <summary>Whether the player still has it before him.</summary>
    public static bool IsWanted => Preferences.GetInt(ClearKey) == 0;

    public override void Initialize()
    {
        base.Initialize();
        contents!.SetActive(false);
        Run(Walk());
    }

    /// <summary>The back key does not end it.</summary>
    public override void Hide() { }

    public void OnClickToNext()
    {
        GameManager.Get().PlayClick_Default();
        _isNext = true;
    }

    private IEnumerator<Wait?> Walk()
    {
        yield return Wait.Until(static () => Find<Popup_Notice>() == null);
        GameManager.Get().AddPopups(this);
        contents!.SetActive(true);

        yield return Wait.For(
            Say(1, Scene_NewLobby.instance?.Main_Manager.BottomMenu.GetGamePlayButton(), static () => Find<Popup_SelectMode>() != null)
        );
        if (Find<Popup_SelectMode>() is { } modes)
        {
            yield return Wait.For(Say(2));
            modes.tabBar.selected = (int)ModeKind.Stages;
            yield return Wait.For(Say(3, modes.GetPvEModeCell()?.Transform, static () => Find<Popup_PVEMode>() != null));
        }
        if (Find<Popup_PVEMode>() is { } stages)
        {
            yield return Wait.For(Say(4, stages.tableModes));
            yield return Wait.For(Say(5, stages.objButtons.Transform));
            yield return Wait.For(Say(6, stages.rewards));
            yield return Wait.For(Say(7));
        }
        Preferences.Set(ClearKey, 1);
        Preferences.Set(Robbyguide.ReadyKey, 1);
        Preferences.Flush();
        base.Hide();
    }

    /// <param name="about">What stands in the light.</param>
    /// <param name="isTouched">The player has touched that. Without it he only reads, and goes on with the button.</param>
    private IEnumerator<Wait?> Say(int number, Component? about = null, Func<bool>? isTouched = null)
    {
        if (about == null && isTouched != null)
            yield break; // he would wait for ever
        spotlight.Show(about?.GameObject.Rectangle, isTouchable: isTouched != null);
        buttonNext.SetActive(isTouched == null);
        (buttonNext.Interactable, _isNext) = (false, false);
        var typing = Run(Type(LocalizerUtility.L($"Popup_LobbyTutorial_0{number}")));
        while (isTouched == null ? !_isNext : !isTouched() && about!.GameObject.ActiveInHierarchy)
        {
            spotlight.PlaceBeside(dialogue_Box.GameObject.Rectangle!);
            yield return null;
        }
        typing.Stop();
    }

    private IEnumerator<Wait?> Type(string text)
    {
        yield return Wait.For(TypedText.TypeInto(txt_dialogue, text));
        buttonNext.Interactable = true;
    }

    private static T? Find<T>()
        where T : UIPopup_Base => GameManager.Get().GetPopup<T>();
}
