/*
 * Finds the bone for each preset entry by name and makes it carry a collider of the entry's type,
 * size and centre. A collider of the right type is reused, so applying the preset again updates
 * it. This happens at start if applyOnStart is set, and on each call of ApplyColliders.
 */
namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Adds the colliders of a preset to the bones below this object.</summary>
public sealed class ColliderSetup : Component
{
    [Authored]
    public ColliderPreset colliderPreset;
    public bool applyOnStart = true;

    // Nothing reads these two yet.
    public bool collidersApplied;
    public ColliderPreset lastAppliedPreset;

    public event Action OnCollidersUpdated;

    protected override void Started()
    {
        if (applyOnStart)
            ApplyColliders();
    }

    public void ApplyColliders()
    {
        if (colliderPreset == null)
            return;
        foreach (var setting in colliderPreset.boneSettings)
        {
            if (FindDeepChild(Transform, setting.boneName) is not { } bone)
                continue;

            var colliders = GetColliders(bone);
            // Only the type is compared, so two entries for one bone do not add up: the later one
            // resizes or replaces the collider of the earlier one.
            var collider = colliders.Find(setting.Describes);
            if (collider == null)
            {
                colliders.ForEach(other => other.Destroy()); // They are of another kind.
                collider = setting.AddTo(bone.Object);
            }
            // The collider sits on the bone itself, so the offset goes into its centre.
            collider.Center = setting.center;
            setting.ApplySize(collider);
        }
        collidersApplied = true;
        lastAppliedPreset = colliderPreset;
        // Also raised if no bone was found, but not without a preset.
        OnCollidersUpdated?.Invoke();
    }

    /// <summary>Finds a descendant by its name, depth first.</summary>
    public static Transform FindDeepChild(Transform parent, string name)
    {
        foreach (var child in parent.Children)
        {
            var found = child.Name == name ? child : FindDeepChild(child, name);
            if (found != null)
                return found;
        }
        return null;
    }

    internal static List<Collider> GetColliders(Transform bone) => [.. bone.Object.Components.OfType<Collider>()];
}
