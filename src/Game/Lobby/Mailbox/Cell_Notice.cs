/*
 * Fills one row of the notice list and unfolds it on a click. Show starts the row folded and keeps
 * the notice, from which OnPicture later takes the link to browse.
 */
using System.Globalization;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Lobby;

/// <summary>A notice, which unfolds on a click.</summary>
public sealed class Cell_Notice : UICell
{
    private const float SecondsOfGlide = 0.2f;

    public Text txtName = null!,
        txtCreatedAt = null!,
        txtText = null!;
    public GameObject objOpened = null!;
    public Image imgNotice = null!;
    public RotationUI arrow = null!;

    private TNotice _notice = new();

    public void Show(TNotice notice)
    {
        _notice = notice;
        txtName.Text = notice.name;
        var date = Utility.FromSeconds(notice.createdAt).ToLocalTime().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        // A time of 0 counts as no date and leaves the text empty.
        txtCreatedAt.Text = notice.createdAt == 0 ? "" : date;
        txtText.Text = notice.text;
        txtText.SetActive(notice.text != "");
        objOpened.SetActive(false);
        imgNotice.SetActive(notice.imageURL != "");
        if (notice.imageURL == "")
            return;
        imgNotice.Enabled = false;
        // If the load ends with the default sprite, there is no picture to show, so the image is
        // hidden again.
        imgNotice.LoadImage(notice.imageURL, callback: picture => imgNotice.SetActive(picture != TextureManager.Get().spriteDefault));
    }

    public override void OnClickToButton()
    {
        Play_Check();
        objOpened.SetActive(!objOpened.ActiveSelf);
        arrow.RotationTarget();
        // Read after the toggle, so the list scrolls only when the notice has just unfolded, not
        // when it folds.
        if (objOpened.ActiveSelf)
            GetComponentInParent<ScrollView>()?.Reveal(GameObject.Rectangle!, SecondsOfGlide);
    }

    public void OnPicture()
    {
        if (_notice.linkURL == "")
            return;
        Play_Check();
        Links.Browse(_notice.linkURL);
    }
}
