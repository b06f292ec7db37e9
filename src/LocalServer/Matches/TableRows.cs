namespace Hubbub.LocalServer.Matches;

/// <summary>Rows of the unit table that the rules of the modes put into a field.</summary>
internal static class UnitRows
{
    public const int Gear = 3011;
    public const int Key = 3012;
    public const int Crumb = 3015;
    public const int Book = 3016;
    public const int Postcard = 3017;

    // Where something comes down in a moment
    public const int Splash = 3018;
    public const int Landing = 3023;
    public const int FallingBook = 3027;

    /// <summary>Hangs over a hider who hums.</summary>
    public const int Note = 3019;

    public const int ColdFire = 3020;
    public const int GlowingFire = 3022;

    /// <summary>The first of four, in the order of their signs and in the same colours.</summary>
    public const int FirstBurningFire = 3046;

    /// <summary>Flies up where something was found or won.</summary>
    public const int Confetti = 3024;

    /// <summary>What is left for a moment of somebody who is gone.</summary>
    public const int Puff = 3036;

    /// <summary>An arrow over the place where the players are to go.</summary>
    public const int Pointer = 3028;

    /// <summary>Stands above a gate that is open.</summary>
    public const int Light = 3029;
    public const int Bullseye = 3030;

    /// <summary>The first of the signs above the fires, each in a colour of its own.</summary>
    public const int FirstSign = 3031;
    public const int Gate = 3035;

    // The ring of a fire, for a human who stands in it and feeds it, and with zombies there, too
    public const int FedFire = 3041;
    public const int ContestedFire = 3042;

    /// <summary>An arrow on the ground.</summary>
    public const int Waymark = 3043;

    /// <summary>As wide as <see cref="WalkPlan.LampAt"/> reaches.</summary>
    public const int LampRing = 3050;

    public const int Grandma = 4010;
    public const int Sheet = 4011;

    /// <summary>Hangs over a part of a wide finish line.</summary>
    public const int FinishBanner = 4012;
}

/// <summary>Rows of the buff table that the rules give and take.</summary>
internal static class BuffRows
{
    public const int Fast = 1;
    public const int Dizzy = 3;
    public const int Springs = 6;
    public const int Tea = 7;

    /// <summary>Nothing hurts whoever has it.</summary>
    public const int Safe = 9;

    /// <summary>Hides whoever is out of the match.</summary>
    public const int Gone = 12;

    /// <summary>Shows a human on the hunters' map.</summary>
    public const int Scent = 14;

    /// <summary>Shows somebody to foes with a red line round the body.</summary>
    public const int Stench = 15;

    /// <summary>Makes a runner tremble, and do nothing else.</summary>
    public const int Caught = 16;

    /// <summary>Whoever has it cannot strike. The button shows it.</summary>
    public const int Unarmed = 17;

    // Above whoever was struck, for foes to see: one more blow is enough, or it takes more
    public const int OneHeart = 18;
    public const int TwoHearts = 19;

    /// <summary>Shows that somebody lies there and is no danger.</summary>
    public const int KnockedOut = 20;

    /// <summary>Circle about a dizzy boss.</summary>
    public const int Stars = 80500;

    // What the players see of a monster's trick: a pot on its head, wings, a burning fuse
    public const int Tough = 80501;
    public const int Quick = 80502;
    public const int Fuse = 80503;
}

/// <summary>Rows of the item table that lie about in a match.</summary>
internal static class SnackRows
{
    public const int Sandwich = 3301;
    public const int Boots = 3302;
    public const int EggHat = 3303;
}
