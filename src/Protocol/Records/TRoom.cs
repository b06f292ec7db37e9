namespace network;

partial class TRoom
{
    private const int BrazierLevels = 6;

    /// <summary>In the escape modes: whether a key has been found.</summary>
    public bool HasKey(int key) => (objectiveParam1 >> key & 1) != 0;

    /// <summary>In the new escape mode: how far a brazier is filled, from 0 to 5.</summary>
    public int BrazierLevel(int brazier)
    {
        int levels = Math.Max(objectiveParam1, 0);
        for (; brazier > 0; brazier--)
            levels /= BrazierLevels;
        return levels % BrazierLevels;
    }
}
