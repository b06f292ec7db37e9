/*
 * Fills one row from a GachaRates.Line and leaves loading the icon to DeferredImage.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Shop;

/// <summary>Something that a capsule or a set holds.</summary>
public sealed class Cell_GachaLine : UICell
{
    public Image imgIcon = null!;
    public Text txtName = null!,
        txtDetails = null!;
    public GameObject objStripe = null!;

    public void Show(GachaRates.Line line)
    {
        objStripe.SetActive(line.IsStriped);
        // Without an item or sprite, None is passed, so that an earlier icon does not stay.
        DeferredImage.Show(imgIcon, line.Item?.sprite ?? LazyLoad<Sprite>.None);
        txtName.Text = line.Name;
        txtDetails.Text = line.Details;
    }
}
