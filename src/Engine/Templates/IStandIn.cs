namespace Hubbub.Engine.Templates;

/// <summary>
/// A screen that lives on data from elsewhere can make some up, to be looked at by itself: in pictures and in the test of all screens.
/// </summary>
public interface IStandIn
{
    /// <summary>Called after its creation, where the game would call <c>Initialize</c>.</summary>
    void FillWithStandIns();
}
