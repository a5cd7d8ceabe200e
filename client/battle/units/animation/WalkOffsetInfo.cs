namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>The places in a walk's loop at which a figure may begin.</summary>
public sealed class WalkOffsetInfo : StateBehaviour
{
    public List<float> Offsets = [];
}
