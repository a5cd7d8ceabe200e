namespace Korvo.GOHelpers;

using Korvo.Engine;

/// <summary>Names the parts of an object that stay bright while the city around it is darkened.</summary>
public sealed class StencilFaderData : Component
{
    /// <summary>Whether the children of the parts stay bright too.</summary>
    public bool IsUpdateRecursively = true;

    [Authored("bright")]
    public List<Transform> TargetTransforms = [];

    /// <summary>Raised with true when the parts have moved to the front layer, and with false afterwards.</summary>
    public event Action<bool> OnFadeActionApply;

    public void InvokeApplyEvent(bool isNeedApply) => OnFadeActionApply?.Invoke(isNeedApply);
}
