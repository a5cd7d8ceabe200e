namespace Korvo.GOHelpers;

using Korvo.Engine;

/// <summary>Says which parts of an object stay bright while the world around it is dark.</summary>
public sealed class StencilFaderData : Component
{
    /// <summary>With all that stands below them.</summary>
    public bool IsUpdateRecursively = true;

    [Authored("bright")]
    public List<Transform> TargetTransforms = [];

    /// <summary>True when the parts were brought forward, false when they went back.</summary>
    public event Action<bool> OnFadeActionApply;

    public void InvokeApplyEvent(bool isNeedApply) => OnFadeActionApply?.Invoke(isNeedApply);
}
