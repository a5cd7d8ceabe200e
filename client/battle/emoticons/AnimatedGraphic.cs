namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>An animated image, such as an emoticon, that plays a clip once.</summary>
public sealed class AnimatedGraphic : Component
{
    ClipPlayer _player;
    CanvasGroup _group;

    /// <summary>
    /// Raised when the clip has ended. All handlers are removed after that, and also when another clip begins.
    /// </summary>
    public event Action Complete;

    public float Alpha
    {
        get => _group.Alpha;
        set => _group.Alpha = value;
    }

    protected override void Created()
    {
        _player = GetComponent<ClipPlayer>();
        _group = Object.GetOrAddComponent<CanvasGroup>();
    }

    public void Play(string clip)
    {
        Complete = null;
        _player.Play(string.IsNullOrEmpty(clip) ? _player.ClipAddresses[0] : clip);
    }

    /// <summary>Called by an event at the end of each clip.</summary>
    public void ClipIsOver()
    {
        var complete = Complete;
        Complete = null;
        complete?.Invoke();
    }
}
