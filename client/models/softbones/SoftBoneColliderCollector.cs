/*
 * Keeps the extra colliders of a soft bone in step with the body that it hangs on. Once enabled,
 * it polls until it finds a ColliderSetup among its parents, then subscribes to that object's
 * update event. The event only sets a flag; the next FixedFrame removes the body's old colliders,
 * adds the current ones and rebuilds the bone. Disabling ends both the search and the
 * subscription.
 */
namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Adds the colliders of the body to the soft bone on the same object.</summary>
public sealed class SoftBoneColliderCollector : Component
{
    /// <summary>If true, adds all colliders, not only those of the preset.</summary>
    [Unused]
    public bool collectAllColliders;
    public List<string> excludeBones = [];

    SoftBone _softBone;
    ColliderSetup _colliderSetup;
    IDisposable _setupRoutine;
    bool _isUpdateDue;

    protected override void OnEnabled() => Init();

    protected override void OnDisabled() => Cleanup();

    /// <summary>Searches for the body in every frame, because the part is created before it is attached.</summary>
    public void Init()
    {
        // Ends an earlier search and subscription first; otherwise a second call would subscribe
        // the handler twice.
        Cleanup();
        _setupRoutine = Clock.Every(0, FindColliderSetup, this);
    }

    public void Cleanup()
    {
        _setupRoutine?.Dispose();
        _colliderSetup?.OnCollidersUpdated -= HandleCollidersUpdate;
    }

    void FindColliderSetup()
    {
        _softBone = GetComponent<SoftBone>();
        if (!_softBone)
        {
            _setupRoutine.Dispose();
            return;
        }
        _colliderSetup = Object.GetComponentInParent<ColliderSetup>();
        // While no parent has a ColliderSetup, the routine stays alive and tries again.
        if (_colliderSetup == null)
            return;
        _setupRoutine.Dispose();
        _colliderSetup.OnCollidersUpdated += HandleCollidersUpdate;
        // The event may have been raised before this subscription, so a preset that is already
        // there is handled at once.
        if (_colliderSetup.colliderPreset != null)
            HandleCollidersUpdate();
    }

    public void HandleCollidersUpdate() => _isUpdateDue = _softBone && _colliderSetup;

    protected override void FixedFrame()
    {
        if (!_isUpdateDue || !_softBone || !_colliderSetup)
            return;
        _isUpdateDue = false;
        ClearColliders();
        CollectColliders();
        ForceRefreshSoftBone();
    }

    /// <summary>Removes the colliders of this body. Colliders of other objects stay.</summary>
    public void ClearColliders() =>
        _softBone.ExtraColliders.RemoveAll(collider =>
            !collider || collider.Transform.IsChildOf(_colliderSetup.Transform)
        );

    public void CollectColliders()
    {
        var found = collectAllColliders
            ? _colliderSetup.Object.GetComponentsInChildren<Collider>()
            : FindPresetColliders();
        // A bone that the preset lists twice yields its colliders twice; the second check keeps
        // one entry of each.
        foreach (var collider in found)
            if (!excludeBones.Contains(collider.Name) && !_softBone.ExtraColliders.Contains(collider))
                _softBone.ExtraColliders.Add(collider);
    }

    IEnumerable<Collider> FindPresetColliders() =>
        (_colliderSetup.colliderPreset?.boneSettings ?? [])
            .Select(setting => ColliderSetup.FindDeepChild(_colliderSetup.Transform, setting.boneName))
            .Where(bone => bone != null)
            .SelectMany(ColliderSetup.GetColliders);

    public void ForceRefreshSoftBone()
    {
        // The bone is off during the rebuild and then regains its earlier state, so one that was
        // off stays off.
        bool wasOn = _softBone.Enabled;
        _softBone.Enabled = false;
        _softBone.Rebuild();
        _softBone.Enabled = wasOn;
    }
}
