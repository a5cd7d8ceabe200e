namespace Korvo.Engine;

/// <summary>A switch with two positions. In a <see cref="ToggleGroup"/>, at most one is on.</summary>
public class Toggle : Selectable, IPointerClick
{
    bool _isOn;
    ToggleGroup _group;

    public event Action<bool> Changed;

    /// <summary>Shown only while the toggle is on.</summary>
    public SceneObject Mark { get; set; }

    /// <summary>Shown only while the toggle is off.</summary>
    [Optional]
    public SceneObject OffMark { get; set; }

    public ToggleGroup Group
    {
        get => _group;
        set
        {
            _group?.Members.Remove(this);
            _group = value;
            _group?.Members.Add(this);
            if (_isOn)
                SwitchOthersOff(notify: true);
        }
    }

    public bool IsOn
    {
        get => _isOn;
        set => SetIsOn(value, notify: true);
    }

    public void SetWithoutNotify(bool on) => SetIsOn(on, notify: false);

    void SetIsOn(bool on, bool notify)
    {
        if (_isOn == on)
            return;

        _isOn = on;
        IsChosen = on;
        UpdateMarks();
        if (on)
            SwitchOthersOff(notify);
        if (notify)
            Changed?.Invoke(on);
    }

    void SwitchOthersOff(bool notify)
    {
        if (_group == null)
            return;
        foreach (var other in _group.Members.ToArray())
        {
            if (other != this)
                other.SetIsOn(false, notify);
        }
    }

    public void OnPointerClick(PointerEvent e)
    {
        bool canBeOff = _group == null || _group.AllowsNone;
        if (IsInteractable && (!_isOn || canBeOff))
            IsOn = !_isOn;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        UpdateMarks();
    }

    void UpdateMarks()
    {
        // Both can be null while a template sets the members of the toggle.
        Mark.OrNull()?.SetActive(_isOn);
        OffMark.OrNull()?.SetActive(!_isOn);
    }

    protected override void LetGo() => Group = null;
}
