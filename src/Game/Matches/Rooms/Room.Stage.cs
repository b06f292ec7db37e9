/*
 * Switches prepared objects of the map on and off as the server orders. _lastCutscene and
 * _lastBlock remember what was shown last, so that the next order by name can switch it off before
 * the new one goes on. Without a scene or map nothing is found, and nothing new is shown.
 */
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

// The parts of the map that the server switches on: cut scenes, and the sections of a PvE stage.
public sealed partial class Room
{
    private GameObject? _lastCutscene;
    private GameObject? _lastBlock;

    private static MapRoot? Map => Scene_Game.Get()?.mapRoot;

    private void HandleSetCamera(SetCamera order)
    {
        SwitchOffUnless(_lastCutscene, order.camera);
        Camera? camera = null;
        if (order.freeze && Find(Map?.cutsceneObjects, order.camera) is { } cutscene)
        {
            cutscene.SetActive(true);
            _lastCutscene = cutscene;
            camera = cutscene.GetComponentInChildren<Camera>(includeInactive: true);
        }
        Scene_Game.Get()?.SetCustomCamera(camera);
    }

    private void HandleBlock(string name)
    {
        SwitchOffUnless(_lastBlock, name);
        ShowBlock(Find(Map?.blockObjects, name));
    }

    /// <summary>
    /// Switches off the whole list, not just the last block; an index outside it, such as 3 in a
    /// list of 3, shows none.
    /// </summary>
    private void HandleBlock(int index)
    {
        var blocks = Map?.blockObjects ?? [];
        foreach (var block in blocks)
            block.OrNull()?.SetActive(false);
        ShowBlock(blocks.ElementAtOrDefault(index).OrNull());
    }

    private void ShowBlock(GameObject? block)
    {
        if (block == null)
            return;
        block.SetActive(true);
        _lastBlock = block;
    }

    private static void SwitchOffUnless(GameObject? last, string name)
    {
        // An object whose name is ordered again stays on.
        if (last.IsAlive() && last.Name != name)
            last.SetActive(false);
    }

    private static GameObject? Find(List<GameObject>? objects, string name) =>
        string.IsNullOrEmpty(name) ? null : objects?.Find(each => each.IsAlive() && each.Name == name);
}
