namespace Korvo.Engine;

/// <summary>Sets the opacity and the input of its object and everything below it.</summary>
public sealed class CanvasGroup : Component
{
    float _alpha = 1;
    bool _blocksRaycasts = true;
    bool _interactable = true;

    public float Alpha
    {
        get => _alpha;
        set => SetField(ref _alpha, value);
    }

    /// <summary>If false, the pointer reaches what is behind the group.</summary>
    public bool BlocksRaycasts
    {
        get => _blocksRaycasts;
        set => SetField(ref _blocksRaycasts, value);
    }

    /// <summary>If false, all controls in the group are disabled. They still block what is behind them.</summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value)
                return;
            SetField(ref _interactable, value);
            if (Object != null)
                UpdateControls();
        }
    }

    void UpdateControls()
    {
        foreach (var control in Object.GetComponentsInChildren<Selectable>(includeInactive: false))
            control.UpdateState();
    }

    void SetField<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        MarkChanged();
    }

    protected override void OnEnabled() => UpdateContents();

    protected override void OnDisabled() => UpdateContents();

    void UpdateContents()
    {
        MarkChanged();
        if (!_interactable)
            UpdateControls();
    }

    void MarkChanged()
    {
        if (Object == null)
            return;
        Canvas.MarkTreeChanged();
        Transform.MarkGraphicsChanged();
    }
}
