namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Hides the other open windows while this component's window is shown.</summary>
public sealed class RewardCurtain : Component
{
    View _view;
    View[] _veiled = [];

    protected override void Created()
    {
        _view = Object.GetComponentInParent<View>();
        _view.ShowStarted += Lower;
        _view.HideStarted += Raise;
    }

    protected override void Destroyed() => Raise();

    void Lower()
    {
        _veiled =
        [
            .. View.All.Where(other =>
                other.IsVisible
                && other.Transform.Parent == _view.Transform.Parent
                && !other.GetComponent<StaysUnderCurtain>()
            ),
        ];
        foreach (var other in _veiled)
            other.Veil(true, _view.ShowTime);
    }

    void Raise()
    {
        foreach (var other in _veiled)
            if (other)
                other.Veil(false, _view.HideTime);
        _veiled = [];
    }
}
