namespace Hubbub.Game.Items;

/// <summary>The kind of a draw. Less one, it is the place of its row in the tuning value "Gacha_Id".</summary>
public enum Gacha_Type
{
    Gacha_None,
    Gacha_Charactor,
    Gacha_Equipment,
    Gacha_Acc,
}
