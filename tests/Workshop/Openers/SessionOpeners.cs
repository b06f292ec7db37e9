/*
 * Hands the base class sample content for popups around login, messages and choices. With takes a
 * lambda that fills in the popup it is given, while In names a scene and leaves the popup as it
 * is. The L lookups sit inside the lambdas, so a text is read when its lambda runs, not when the
 * constructor does.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Maths;

namespace Hubbub.Workshop;

internal sealed class SessionOpeners : Openers
{
    public SessionOpeners()
    {
        With<Popup_ExitGame>(popup => popup.Initialize(LocalizerUtility.L("AlertExitGame"), null));
        With<Popup_Alert>(popup => popup.Initialize(Popup_Alert.Type.YES_NO, L("Popup_Logout"), null));
        With<Popup_Briefing>(popup => popup.Initialize("", "Careful! The zombies are queueing.", 60));
        With<Popup_CenterLabel>(popup => popup.Initialize(L("AlertContainsBadWord"), Color.White));
        In<Popup_CreateAccount>(scene: Scenes.Login);
        With<Popup_FullBriefing>(popup =>
            popup.Initialize("Models/Cast/Pip#head", "Careful! The zombies are queueing.", 60, "Models/Modes/Infection")
        );
        With<Popup_Help>(popup => popup.Initialize("Infection", null));
        With<Popup_Input>(popup => popup.Initialize("Introduction", "", null, 16, setFocus: true));
        With<Popup_Loading>(popup => popup.ShowProgress(0.45f));
        With<Popup_Select>(popup => popup.Initialize("Where to?", "", ["Seoul", "Tokyo", "Frankfurt"], null));
        // Popup_Select has an entry above, so this one goes by a name of its own. It ignores its
        // argument because ShowScrolling supplies the popup to fill. The second number of Range is
        // a count: the rows run from "Player 1" to "Player 29".
        Variant("Popup_Select_Scroll", _ =>
            Popup_Select
                .ShowScrolling()
                .Initialize(L("Popup_ReportPlayer"), "", [.. Enumerable.Range(1, 29).Select(n => $"Player {n}")], null)
        );
        With<Popup_SelectChannel>(
            popup => popup.Initialize(["Seoul", "Tokyo", "Frankfurt"], cancelable: true, _ => { }),
            scene: Scenes.Login
        );
        With<Popup_Toast>(popup => popup.Initialize("Mina threw a melon"));
        With<Popup_Tooltip_Select>(popup => popup.Initialize([L("Edit"), L("Delete")], null));
        With<Popup_TutorialToast>(popup => popup.Initialize("Walk to the fountain"));
        With<Popup_Withdrawal>(popup => popup.Initialize(L("Popup_DeleteAccount_2"), callback: null));
        // Host.Current is read only inside the lambda, so this object can be built before there is
        // a host.
        With<Popup_Zoom>(popup => popup.Initialize(Host.Current.Sprites.Find("Models/Cast/Mina#head")));
    }
}
