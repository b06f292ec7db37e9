using Hubbub.Engine.Templates;

namespace Hubbub.Game.Units;

/// <summary>What a cast has settled for its shots, which may leave a little later.</summary>
/// <param name="Target">Zero when it is aimed at nothing.</param>
internal sealed record Shot(ResourceSkill Skill, Template Body, Vector3 Start, Vector3 Direction, Vector3 Target, int Param1, int Param4);
