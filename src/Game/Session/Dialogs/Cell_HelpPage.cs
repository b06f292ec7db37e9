using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A page that explains something: a picture with a few words below it, or words alone.</summary>
public sealed class Cell_HelpPage : UICell
{
    public Image imgPicture = null!;
    public Text txtDesc = null!,
        txtDescAlone = null!;

    /// <param name="address">Of the picture; the stand-in shows while it loads, and where there is none.</param>
    public void ShowWithPicture(string text, string? address, Sprite? standIn)
    {
        Show(text, hasPicture: true);
        imgPicture.LoadImage(address, loadingSprite: standIn, failSprite: standIn);
    }

    public void ShowAlone(string text) => Show(text, hasPicture: false);

    private void Show(string text, bool hasPicture)
    {
        txtDesc.Text = txtDescAlone.Text = text;
        txtDesc.Transform.Parent!.GameObject.SetActive(hasPicture); // each in a view of its own height
        txtDescAlone.Transform.Parent!.GameObject.SetActive(!hasPicture);
        imgPicture.SetActive(hasPicture);
    }
}
