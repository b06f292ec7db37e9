using Hubbub.Engine.Assets;

namespace Hubbub.Engine.Templates;

// Files that change while the game runs.
public sealed partial class TemplateLibrary
{
    /// <summary>An object was made from a template.</summary>
    internal event Action<GameObject, Template>? Created;

    internal void OnCreated(GameObject root, Template template) => Created?.Invoke(root, template);

    internal Template? FindScene(string name) => Find(ScenePath(name));

    /// <summary>Everything is read afresh when it is next asked for. What was already made stays as it is.</summary>
    private void Forget()
    {
        _sources.Clear();
        _reported.Clear();
        _themeErrors = new ContentErrors();
        (_theme, _themeScope, _parts) = (null, null, null);
        foreach (var template in _templates.Values)
            template.Refresh();
    }
}
