/*
 * Decides whether an item has run out: untilAt 0 means no end, and the final moment still counts.
 */
namespace network;

partial class TItem
{
    public bool IsAliveAt(double serverTime) => untilAt == 0 || serverTime <= untilAt;
}
