/*
 * Shows who the player is signed in as and offers ways to copy ids, open the operator's pages,
 * sign out or ask for deletion. Initialize sets the sign-in badges once and then calls Refresh,
 * which fills in the texts and the page buttons and can be repeated whenever the tab is shown. The
 * sign-in type comes from the stored preferences, while the ids come from the game manager and the
 * player's record. Signing out and deletion both start from a confirmation and go on in its
 * callback.
 */
using System.Globalization;
using Hubbub.Engine.Services;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>The account tab: the player's ids, the way of signing in, signing out, and the operator's pages.</summary>
public sealed class Panel_Menu_Info : UIPanel_New
{
    private const string Masked = "••••••••";

    /// <summary>Longer ids are cut.</summary>
    public int idCharacterCountVisible = 20;

    public Text txtSNSID = null!,
        txtId = null!;
    public Text? txtVersion;

    /// <summary>A badge for each way to sign in.</summary>
    public GameObject? loginGoogle,
        loginFaceBook,
        loginGameCenter,
        loginGuest,
        loginApple,
        loginWalletConnect;

    public GameObject btnWithdrawal = null!;

    /// <summary>Each is shown only when its page has an address.</summary>
    public GameObject btRequest = null!,
        btTerms = null!,
        btPrivacy = null!,
        btOperationPolicy = null!;

    /// <summary>A guest's id is the only key to the account.</summary>
    internal static bool IsGuest =>
        (LoginType)Preferences.GetInt(Constants.Key.LOGIN_TYPE, (int)LoginType.NONE) is LoginType.GUEST or LoginType.NONE;

    public override void Initialize(GameObject parent)
    {
        base.Initialize(parent);
        InitLoginType();
        Refresh();
    }

    /// <summary>
    /// Reads the stored sign-in type and lights the badge that matches it. Refresh does not call
    /// this, so a type stored later leaves the badges as they were. The badges may be missing from
    /// a layout, hence the null checks.
    /// </summary>
    public void InitLoginType()
    {
        var type = (LoginType)Preferences.GetInt(Constants.Key.LOGIN_TYPE);
        loginGoogle?.SetActive(type == LoginType.GOOGLE_PLAY);
        loginFaceBook?.SetActive(type == LoginType.FACEBOOK);
        loginGameCenter?.SetActive(type == LoginType.GAME_CENTER);
        loginGuest?.SetActive(type == LoginType.GUEST);
        loginApple?.SetActive(type == LoginType.APPLE2);
        loginWalletConnect?.SetActive(type == LoginType.ETH_ADDRESS);
        btnWithdrawal.SetActive(false);
    }

    public override void Refresh()
    {
        txtVersion?.Text = CurrentBundleVersion.version;
        // The mask affects only the label: the copy button calls GetSNSID itself.
        SetTextWithEllipsis(txtSNSID, IsGuest ? Masked : GetSNSID());
        SetTextWithEllipsis(txtId, GetPlayerID());
        btRequest.SetActive(Links.Has("Request_URL"));
        btTerms.SetActive(Links.Has("TermsURL"));
        btPrivacy.SetActive(Links.Has("PrivacyURL"));
        btOperationPolicy.SetActive(Links.Has("OperationPolicyURL"));
    }

    public static string GetSNSID() => GameManager.Get().GetSNSID();

    /// <summary>
    /// Gives an empty string while there is no player record. The invariant culture keeps the
    /// digits the same in every language.
    /// </summary>
    public static string GetPlayerID() => MyPlayer.Get()?.id.ToString(CultureInfo.InvariantCulture) ?? "";

    /// <summary>
    /// Cuts only above the limit: with 20, an id of 20 characters stays whole, and one of 21
    /// becomes its first 20 and three dots.
    /// </summary>
    public void SetTextWithEllipsis(Text text, string value) =>
        text.Text = value.Length > idCharacterCountVisible ? value[..idCharacterCountVisible] + "..." : value;

    public void OnClickToCopySnSID() => OnClickToCopyString(GetSNSID());

    public void OnClickToCopyPlayerID() => OnClickToCopyString(GetPlayerID());

    public void OnClickToCopyString(string text)
    {
        PlayClick();
        Device.Clipboard = text;
        GameManager.Get().ShowToast(LocalizerUtility.L("Popup_Menu_Copied"));
    }

    public void OnClickToRequest() => OpenPage("Request_URL");

    public void OnClickToTerms() => OpenPage("TermsURL");

    public void OnClickToPrivacy() => OpenPage("PrivacyURL");

    public void OnClickToOpreationPolicy() => OpenPage("OperationPolicyURL");

    /// <summary>
    /// A guest has to agree twice, because signing out can cost the account. The kind of account is
    /// checked when the first prompt is confirmed, and without a current scene SignOut does
    /// nothing.
    /// </summary>
    public void OnClickLogout()
    {
        PlayClick();
        ObjectPoolManager.Bankrupt();
        Prompts.Confirm(LocalizerUtility.L("Popup_Logout"), static () =>
        {
            if (IsGuest)
                Prompts.ConfirmForGood(LocalizerUtility.L("Popup_Logout_Guest"), SignOut);
            else
                SignOut();
        });

        static void SignOut() => GameManager.Get().scene.OrNull()?.SignOut();
    }

    public void OnClickToWithdrawal()
    {
        PlayClick_Default();
        Prompts.Confirm(LocalizerUtility.L("Popup_DeleteAccount_1"), static () =>
            GameManager.Get().SpawnPopup_Withdrawal(LocalizerUtility.L("Popup_DeleteAccount_2"))
        );
    }

    private void OpenPage(string key)
    {
        PlayClick();
        Links.Open(key);
    }
}
