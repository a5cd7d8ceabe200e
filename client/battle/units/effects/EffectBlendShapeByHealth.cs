namespace Korvo.Battle.BattleUnit.Effects;

using Korvo.Engine;

/// <summary>Changes the first morph of a model with the unit's health.</summary>
public sealed class EffectBlendShapeByHealth : Component
{
    const string MorphValue = "_MorphValue";

    [Authored]
    List<MeshRenderer> _skinnedMeshRenderers = [];
    float maxBlendShapeValue = 100;

    protected override void Created()
    {
        foreach (var mesh in _skinnedMeshRenderers)
            mesh.HasAnimatedMorphs = true;

        // The morph's weight grows with the health. Until the health is known, the weight is 0.
        RefreshBlendShape(health: 0, maxHealth: 1);
    }

    public void RefreshBlendShape(int health, int maxHealth)
    {
        float share = (float)health / maxHealth;
        foreach (var mesh in _skinnedMeshRenderers)
        {
            mesh.SetMorphWeight(index: 0, share * maxBlendShapeValue);
            foreach (var material in mesh.SharedMaterials)
            {
                if (material.HasProperty(MorphValue))
                    material.SetFloat(MorphValue, share);
            }
        }
    }
}
