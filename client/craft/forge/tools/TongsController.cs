namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

/// <summary>The tongs. There is only one pair, which holds the item that is dragged or forged.</summary>
public sealed class TongsController
{
    const float GrabTime = 0.1f;

    [Authored]
    SceneObject _tongs;

    /// <summary>The mesh of the tongs. The first morph opens them.</summary>
    [Authored, Optional]
    MeshRenderer _tongsMesh;

    /// <summary>The timer that hides the tongs shortly before their item lands.</summary>
    IDisposable _hideTimer;
    Sequence _tweenAnim;

    /// <summary>The point where the tongs hold an item; null while they are hidden.</summary>
    public Transform Root { get; private set; }

    /// <summary>
    /// Opens the tongs as far as the item is thick, and moves them to its root, if it has one.
    /// </summary>
    /// <param name="animate">If true, the tongs move to the item instead of appearing there.</param>
    public void ShowIfRootNotNull(Transform root, float thickness, bool animate)
    {
        SetProgress(thickness);
        _hideTimer?.Dispose();
        if (root == null || root == Root)
            return;

        Root = root;
        var tongs = _tongs.Transform;
        tongs.SetParent(root);
        _tongs.SetActive(true);

        _tweenAnim?.Kill();
        if (animate)
        {
            _tweenAnim = new Sequence()
                .OwnedBy(tongs)
                .Insert(0, tongs.MoveLocalTo(Vector3.Zero, GrabTime))
                .Insert(0, tongs.RotateTo(Vector3.Zero, GrabTime))
                .Insert(0, tongs.ScaleTo(1, GrabTime));
        }
        else
        {
            tongs.LocalPosition = Vector3.Zero;
            tongs.LocalRotation = Quaternion.Identity;
            tongs.LocalScale = Vector3.One;
        }
    }

    /// <summary>Opens the tongs as far as the item is thick.</summary>
    /// <param name="opening">From 0 for a flat item to 1 for a thick bar.</param>
    public void SetProgress(float opening)
    {
        if (_tongsMesh)
            _tongsMesh.SetMorphWeight(0, opening * 100);
    }

    /// <summary>Hides the tongs if they hold the item with this root.</summary>
    public void Hide(Transform root)
    {
        _hideTimer?.Dispose();
        if (root != null && root == Root)
            Hide();
    }

    /// <summary>Hides the tongs after some seconds, if they hold an item now.</summary>
    public void HideDelayed(float delay)
    {
        _hideTimer?.Dispose();
        var root = Root;
        _hideTimer = Clock.After(delay, () => Hide(root), _tongs);
    }

    public void Hide()
    {
        _hideTimer?.Dispose();
        _tweenAnim?.Kill();
        Root = null;
        if (!_tongs)
            return;
        _tongs.SetActive(false);
        _tongs.Transform.SetParent(MiniGameMain.Instance.Transform); // They must not be destroyed with the item.
    }

    public void Reset() => Hide();
}
