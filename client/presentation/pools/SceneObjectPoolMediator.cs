namespace Korvo.UI;

/// <summary>For objects that are seen for as long as they are out of their pool.</summary>
public sealed class SceneObjectPoolMediator : PoolMediator
{
    public override void OnSpawned() => Object.SetActive(true);

    public override void OnDespawned() => Object.SetActive(false);
}
