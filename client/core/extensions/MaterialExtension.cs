/*
 * Compares a new value with the one in the renderer's SharedMaterials and touches Materials only
 * if they differ, because access to Materials is what creates the copy. Each setter first checks
 * that the slot and the property exist, and otherwise does nothing. Floats and textures are
 * compared exactly, colours and vectors through HasDifferentValue with a small tolerance.
 */
namespace Korvo.Extensions;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Sets material properties only if the value has changed. A changed renderer gets its own copy of the material, so
/// unnecessary changes would cost memory.
/// </summary>
public static class MaterialExtension
{
    /// <summary>
    /// Squared, because it is compared with a squared distance, which saves a square root.
    /// </summary>
    const float MinSquaredDifference = 1e-5f * 1e-5f;

    /// <summary>
    /// The index is checked first, so a slot past the end gives false instead of an exception.
    /// </summary>
    public static bool IsHasMaterialAndProperty(this Renderer renderer, int materialIdx, string propertyName) =>
        materialIdx < renderer.SharedMaterials.Length
        && renderer.SharedMaterials[materialIdx].HasProperty(propertyName);

    [Unused]
    public static void SetTextureIfNeed(this Renderer renderer, int materialIdx, string propertyName, Texture value)
    {
        if (
            renderer.IsHasMaterialAndProperty(materialIdx, propertyName)
            && renderer.SharedMaterials[materialIdx].GetTexture(propertyName) != value
        )
            renderer.Materials[materialIdx].SetTexture(propertyName, value);
    }

    public static void SetFloatIfNeed(this Renderer renderer, int materialIdx, string propertyName, float value)
    {
        if (
            renderer.IsHasMaterialAndProperty(materialIdx, propertyName)
            && renderer.SharedMaterials[materialIdx].GetFloat(propertyName) != value
        )
            renderer.Materials[materialIdx].SetFloat(propertyName, value);
    }

    public static void SetColorIfNeed(this Renderer renderer, int materialIdx, string propertyName, Color value)
    {
        // The colour becomes a vector in the order R, G, B, A, so that both types share one
        // comparison.
        if (renderer.HasDifferentValue(materialIdx, propertyName, new Vector4(value.R, value.G, value.B, value.A)))
            renderer.Materials[materialIdx].SetColor(propertyName, value);
    }

    [Unused]
    public static void SetVectorIfNeed(this Renderer renderer, int materialIdx, string propertyName, Vector4 value)
    {
        if (renderer.HasDifferentValue(materialIdx, propertyName, value))
            renderer.Materials[materialIdx].SetVector(propertyName, value);
    }

    /// <summary>
    /// A change of 0.001 in one component gives 1e-6, above the limit of 1e-10, so it counts as
    /// different.
    /// </summary>
    static bool HasDifferentValue(this Renderer renderer, int materialIdx, string propertyName, Vector4 value) =>
        renderer.IsHasMaterialAndProperty(materialIdx, propertyName)
        && Vector4.DistanceSquared(renderer.SharedMaterials[materialIdx].GetVector(propertyName), value)
            >= MinSquaredDifference;
}
