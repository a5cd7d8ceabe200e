namespace Korvo.UI;

/// <summary>
/// For effects. The code that uses an effect activates it later. After its return, the effect may still fade out.
/// </summary>
public sealed class SimpleSceneObjectPoolMediator : PoolMediator
{
    public override void OnSpawned() => Object.SetActive(false);

    public override void OnDespawned() { }
}
