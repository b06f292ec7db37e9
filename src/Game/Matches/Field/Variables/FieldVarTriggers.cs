using Hubbub.Engine.Animation;
using Hubbub.Engine.Rendering;

namespace Hubbub.Game.Matches;

/// <summary>The number is the animator's parameter "State".</summary>
public sealed class FieldVarAnimatorTrigger : FieldVarTrigger
{
    private static readonly int State = StateMachine.Hash("State");

    protected override void Show(long value) => GetComponent<Animator>()?.Set(State, value);
}

/// <summary>The number chooses the model's colour.</summary>
public sealed class FieldVarMaterialTrigger : FieldVarTrigger
{
    public List<Color> materials = [];

    protected override void Show(long value) => GetComponent<BlockModel>()?.Choose(materials, value);
}

/// <summary>The number chooses which of the models is there; none for one without a model.</summary>
public sealed class FieldVarMeshTrigger : FieldVarTrigger
{
    public List<GameObject?> meshes = [];

    protected override void Show(long value)
    {
        for (var i = 0; i < meshes.Count; i++)
            meshes[i]?.SetActive(i == value);
    }
}

/// <summary>The object is there while the number is 1.</summary>
public sealed class FieldVarVisibleTrigger : FieldVarTrigger
{
    public override void Refresh() => ShowChange();

    protected override void Show(long value) => GameObject.SetActive(value == 1);
}

/// <summary>The object ends for good as soon as the number is above 0.</summary>
public sealed class FieldVarDestroyTrigger : FieldVarTrigger
{
    protected override void Show(long value)
    {
        if (value > 0)
            GameObject.Destroy();
    }
}
