namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Enables a soft bone with its colliders. Disabling it does not affect the colliders.</summary>
[Unused]
public sealed class ElasticBonesHelper : Component
{
    SoftBone _elasticBones;

    public void Set(SoftBone elasticBones) => _elasticBones = elasticBones;

    public void Enable()
    {
        _elasticBones.Enabled = true;
        foreach (var collider in _elasticBones.ExtraColliders)
            collider.Enabled = true;
    }

    public void Disable() => _elasticBones.Enabled = false;
}
