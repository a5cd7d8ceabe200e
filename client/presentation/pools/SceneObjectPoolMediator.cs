namespace Korvo.UI;

/// <summary>For objects that are visible from the time they leave the pool until they return.</summary>
public sealed class SceneObjectPoolMediator : PoolMediator
{
    public override void OnSpawned() => Object.SetActive(true);

    public override void OnDespawned() => Object.SetActive(false);
}
