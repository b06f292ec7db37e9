using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.Data;

/// <summary>Something that happens to a unit for a time: it is faster, unseen, stuck in a jam jar.</summary>
public sealed class ResourceBuff : ResourceBase
{
    public ResourceBuff(TXMLElement e)
        : base(e.GetAttributeInt("ID"), e)
    {
        sprite = e.GetChildAsset<Sprite>("Sprite");
        prefab = e.GetChildAsset<Template>("Prefab");
        allyPrefab = e.GetChildAsset<Template>("AllyPrefab");
        enemyPrefab = e.GetChildAsset<Template>("EnemyPrefab");
        addAttackSpeedRatio = e.GetChildFloat("AddAttackSpeedRatio");
        if (e.GetChild("MoveAddBuff") is { } add)
        {
            moveAddBuffID = add.GetAttributeInt("ID");
            moveAddBuffDistance = add.GetAttributeFloat("Distance");
            moveAddBuffDelay = add.GetAttributeFloat("Delay");
        }
        if (e.GetChild("MoveRemoveBuff") is { } remove)
        {
            moveRemoveBuffID = remove.GetAttributeInt("ID");
            moveRemoveBuffDistance = remove.GetAttributeFloat("Distance");
            moveRemoveBuffDelay = remove.GetAttributeFloat("Delay");
        }
    }

    public static ResourceBuff? Get(int id) => ResourceManager.Get().GetBuffByID(id);

    public override string GetCategory() => "Buff";

    public LazyLoad<Sprite> sprite { get; init; } = LazyLoad<Sprite>.None;
    public bool visible { get; init; } = true;

    /// <summary>Only the unit's own player learns of it.</summary>
    public bool isPrivate { get; init; }

    /// <summary>In seconds.</summary>
    public float time { get; init; } = 10;

    public int maxLevel { get; init; }
    public float addMoveSpeedRatio { get; init; }
    public float addAttackSpeedRatio { get; init; }

    // What is seen and heard of it
    public LazyLoad<Template> prefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Template> allyPrefab { get; init; } = LazyLoad<Template>.None;
    public LazyLoad<Template> enemyPrefab { get; init; } = LazyLoad<Template>.None;

    [RefersTo("Sounds")]
    public string sound { get; init; } = "";
    public float soundDelay { get; init; }

    [RefersTo("Sounds")]
    public string hitSound { get; init; } = "";
    public float fov { get; init; }

    // Fog that closes in: where it ends, and its colour from 0 to 1
    public int fog { get; init; }
    public float red { get; init; }
    public float green { get; init; }
    public float blue { get; init; }

    // Who has come so far since the delay gets another buff, or loses one
    [RefersTo("Buffs")]
    public int moveAddBuffID { get; init; }
    public float moveAddBuffDistance { get; init; }
    public float moveAddBuffDelay { get; init; }

    [RefersTo("Buffs")]
    public int moveRemoveBuffID { get; init; }
    public float moveRemoveBuffDistance { get; init; }
    public float moveRemoveBuffDelay { get; init; }
}
