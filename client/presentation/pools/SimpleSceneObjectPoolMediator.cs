namespace Korvo.UI;

/// <summary>For effects: they are activated later by their user, and may fade out after their return.</summary>
public sealed class SimpleSceneObjectPoolMediator : PoolMediator
{
    public override void OnSpawned() => Object.SetActive(false);

    public override void OnDespawned() { }
}
