namespace Hubbub.Game.Units;

public partial class UnitSkin
{
    /// <summary>Colours the whole figure, and all that it has on; white takes the colour away.</summary>
    public void Tint(Color color) => _figure?.Material.Set("_Color", color);
}
