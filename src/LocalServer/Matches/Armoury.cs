using network;

namespace Hubbub.LocalServer.Matches;

/// <summary>Hands out what people fight with: nobody goes into a match with bare hands.</summary>
internal static class Armoury
{
    /// <summary>
    /// The weapons that players begin with: so many rows of the clients' item table, from the pencil to the water pistol.
    /// </summary>
    private const int Weapons = 14;

    private const float AttackOfFirstWeapon = 7,
        PowerOfAttack = 2 / 3f;

    /// <summary>The rows of a zombie's weapons. One bites the nearest, the other pokes at what is straight ahead.</summary>
    private const int Bite = 8,
        Poke = 9;

    public static TItem Teeth() => Own(Bite);

    public static TItem Paw() => Own(Poke);

    /// <summary>A player with a weapon that needs magazines carries one. It never runs out: reloading only costs time.</summary>
    public static void Supply(Fighter fighter)
    {
        if (
            fighter.NeedsMagazines
            && Weapon.Find(fighter.Weapon?.dataID ?? 0) is { Magazine: > 0 and var magazine }
            && !Pockets.Has(fighter, magazine)
        )
            Pockets.Put(fighter, new TItem { dataID = magazine, count = 1 });
    }

    /// <summary>The clothes of a player as others see them, with a weapon in its hand.</summary>
    public static TUnitClothes Arm(TUnitClothes? clothes, long playerID)
    {
        var armed = networkSerializer.Decode<TUnitClothes>(networkSerializer.Encode(clothes ?? new TUnitClothes()));
        (armed.hat, armed.hatSkin) = (armed.hatSkin ?? armed.hat, null); // clients draw no skins on a unit, only the items
        (armed.face, armed.faceSkin) = (armed.faceSkin ?? armed.face, null);
        (armed.back, armed.backSkin) = (armed.backSkin ?? armed.back, null);
        var weapon = WeaponOf(playerID);
        armed.weapon ??= new TItem
        {
            id = weapon,
            dataID = weapon,
            level = 1,
        };
        return armed;
    }

    public static float AttackOf(TItem? item) => Weapon.Find(item?.dataID ?? 0)?.AttackAt(item!.level) ?? 0;

    /// <summary>
    /// What a blow does with the attacker's weapon: slow ones hit harder, and none less than the first. The power lets a zombie fall at two
    /// blows of a frying pan instead of three, but never at one, not even of the best weapon. Bots strike at a pace of their own, and zombies
    /// bite.
    /// </summary>
    /// <param name="usual">What it does with the water pistol that players begin with.</param>
    public static int DamageOf(Fighter attacker, int usual) =>
        attacker is { IsPlayer: true, IsZombie: false } && AttackOf(attacker.Weapon) is > AttackOfFirstWeapon and var attack
            ? (int)MathF.Round(usual * MathF.Pow(attack / AttackOfFirstWeapon, PowerOfAttack))
            : usual;

    /// <summary>How far beyond arm's length an attacker can hurt. A zombie's bite has no reach.</summary>
    public static float ReachOf(Fighter fighter) => Weapon.Find(fighter.Unit.clothes?.weapon?.dataID ?? 0)?.Reach ?? 0;

    public static bool Shoots(Fighter fighter) => Weapon.Find(fighter.Weapon?.dataID ?? 0)?.Shoots == true;

    /// <summary>What a player holds before finding something better.</summary>
    public static int WeaponOf(long playerID) => ItemIDs.WEAPON_1 + (int)(Math.Abs(playerID) % Weapons);

    /// <summary>A zombie's bite or paw as a weapon. Its id is negative, as that of no player's item is.</summary>
    private static TItem Own(int row) =>
        new()
        {
            id = -row,
            dataID = row,
            level = 1,
        };
}
