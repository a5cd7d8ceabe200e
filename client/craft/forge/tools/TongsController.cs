namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

/// <summary>The one pair of tongs, which holds whatever is carried or forged.</summary>
public sealed class TongsController
{
    const float GrabTime = 0.1f;

    [Authored]
    SceneObject _tongs;

    /// <summary>The tongs; their first morph opens the jaws.</summary>
    [Authored, Optional]
    MeshRenderer _tongsMesh;
    IDisposable _hideTimer;
    Sequence _tweenAnim;

    /// <summary>What they hold by; null when they are put away.</summary>
    public Transform Root { get; private set; }

    /// <param name="thickness">Of the piece: 1 for a thick bar.</param>
    /// <param name="animate">They go there, rather than being there at once.</param>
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
                .Insert(0, tongs.MoveLocallyTo(Vector3.Zero, GrabTime))
                .Insert(0, tongs.TurnTo(Vector3.Zero, GrabTime))
                .Insert(0, tongs.ScaleTo(1, GrabTime));
        }
        else
        {
            tongs.LocalPosition = Vector3.Zero;
            tongs.LocalRotation = Quaternion.Identity;
            tongs.LocalScale = Vector3.One;
        }
    }

    public void SetProgress(float opening)
    {
        if (_tongsMesh)
            _tongsMesh.SetMorph(0, opening * 100);
    }

    /// <summary>Lets go of this; tongs that hold something else stay.</summary>
    public void Hide(Transform root)
    {
        _hideTimer?.Dispose();
        if (root != null && root == Root)
            PutAway();
    }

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
        PutAway();
    }

    public void Reset() => Hide();

    void PutAway()
    {
        Root = null;
        if (!_tongs)
            return;
        _tongs.SetActive(false);
        _tongs.Transform.SetParent(MiniGameMain.Instance.Transform);
    }
}
