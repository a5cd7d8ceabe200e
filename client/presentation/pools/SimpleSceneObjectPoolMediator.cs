namespace Korvo.UI;

/// <summary>
/// For effects: their user shows them when their moment has come, and they may fade away after their return.
/// </summary>
public sealed class SimpleSceneObjectPoolMediator : PoolMediator
{
    public override void OnSpawned() => Object.SetActive(false);

    public override void OnDespawned() { }
}
