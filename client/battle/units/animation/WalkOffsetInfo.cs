namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>The points of a walk animation at which it may start.</summary>
public sealed class WalkOffsetInfo : StateBehaviour
{
    public List<float> Offsets = [];
}
