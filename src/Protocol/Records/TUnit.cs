namespace network;

partial class TUnit
{
    /// <summary>Units that share a bit of their team tag are allies, and everybody is their own.</summary>
    public bool IsAllyOf(TUnit other) => id == other.id || (teamTag & other.teamTag) != 0;

    /// <summary>Takes over the parts that an update leaves out because they have not changed.</summary>
    public void KeepPartsOf(TUnit before)
    {
        @base ??= before.@base;
        clothes ??= before.clothes;
        buffs ??= before.buffs;
    }
}
