namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Lets the player select an option from a list, which is open while the control has the focus. The list opens below the
/// control, or above it if there is too little space. Arrow keys select an option at once, and Escape only closes the
/// list.
/// </summary>
public sealed class Dropdown : Selectable, IPointerClick, IKeyboard
{
    readonly List<Button> _rows = [];
    string[] _options = [];
    int _value;

    /// <summary>Raised with the index of the selected option.</summary>
    public event Action<int> Changed;

    /// <summary>Shows the text of the selected option.</summary>
    public Label Caption { get; set; }

    /// <summary>
    /// The panel with the options, which is active only while it is open. It contains <see cref="Scroll"/>, where a row
    /// is created for each option.
    /// </summary>
    public RectTransform List { get; set; }
    public ScrollView Scroll { get; set; }
    public Style RowStyle { get; set; }
    public float RowHeight { get; set; } = 66;

    /// <summary>The maximum number of visible rows. The half row shows that the list continues.</summary>
    public float MaxRows { get; set; } = 6.5f;

    public bool IsOpen => List.Object.ActiveSelf;

    /// <summary>The text of the selected option, or an empty text if there are no options.</summary>
    public string SelectedText => _value < _options.Length ? _options[_value] : "";

    public string[] Options
    {
        get => _options;
        set
        {
            _options = value ?? [];
            if (!IsCreated)
                return;
            Close();
            Value = _value; // Limits the value to the new options, and shows its text.
        }
    }

    public int Value
    {
        get => _value;
        set
        {
            int oldValue = _value;
            SetWithoutNotify(value);
            if (_value != oldValue)
                Changed?.Invoke(_value);
        }
    }

    public void SetWithoutNotify(int value)
    {
        // Before creation, the value is not limited to the options, because a template can set it before them.
        int maxValue = IsCreated ? Math.Max(0, _options.Length - 1) : int.MaxValue;
        _value = Math.Clamp(value, 0, maxValue);

        if (Caption)
            Caption.Text = SelectedText;
        for (int i = 0; i < _rows.Count; i++)
        {
            foreach (var graphic in _rows[i].Object.GetComponentsInChildren<StyledGraphic>())
                graphic.IsChosen = i == _value;
        }
    }

    protected override void Created() => SetWithoutNotify(_value);

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Target.Transform.IsChildOf(List))
            return; // The click was on the frame or the scroll bar of the list.
        if (UiInput.IsDoubleClick)
            return; // A double click would open the list and close it at once.
        if (IsOpen)
            Close();
        else
            Open();
    }

    public void Open()
    {
        if (IsInteractable && _options.Length > 0)
            UiInput.SetFocus(Object);
    }

    public void Close()
    {
        if (UiInput.FocusedObject == Object)
            UiInput.SetFocus(null);
    }

    public void OnFocusChanged(bool isFocused)
    {
        IsChosen = isFocused; // Changes how the control is drawn.
        List.Object.SetActive(isFocused);

        foreach (var row in _rows)
            row.Object.Destroy();
        _rows.Clear();
        if (isFocused)
            ShowOptions();
    }

    void ShowOptions()
    {
        for (int i = 0; i < _options.Length; i++)
            _rows.Add(CreateRow(i));
        Scroll.Content.SizeDelta = Scroll.Content.SizeDelta with { Y = _options.Length * RowHeight };
        PositionList();
        BringListToFront();
        SelectOption(_value); // Highlights the new row of the option, and scrolls to it.
    }

    Button CreateRow(int index)
    {
        const float margin = 15;
        var row = new SceneObject(_options[index], Scroll.Content, isUi: true);
        row.Rect.AnchorMin = Vector2.UnitY;
        row.Rect.AnchorMax = Vector2.One;
        row.Rect.Pivot = new(0.5f, 1);
        row.Rect.SizeDelta = new(0, RowHeight);
        row.Rect.AnchoredPosition = new(0, -index * RowHeight);
        var button = row.AddComponent<Button>();
        row.AddComponent<Box>().Style = RowStyle;

        var label = new SceneObject("text", row.Transform, isUi: true).AddComponent<Label>();
        label.Object.Rect.FillParent(left: margin, right: margin);
        label.Style = RowStyle;
        label.Tags = false;
        label.Wrap = false;
        label.Align = Align.MiddleLeft;
        label.Text = _options[index];

        button.Clicked += () =>
        {
            Close(); // First, so that handlers of Changed find the list closed.
            Value = index;
        };
        return button;
    }

    void PositionList()
    {
        const float gap = 9;
        float frame = List.Height - Scroll.VisibleRect.Height;
        float height = Math.Min(_options.Length, MaxRows) * RowHeight + frame;

        // The edges of the program's window, and the space between them and the control.
        float windowBottom = Transform.ToLocal(UiSpace.ToWorld(Vector2.Zero)).Y;
        float windowTop = Transform.ToLocal(UiSpace.ToWorld(new(0, Device.Height))).Y;
        float spaceBelow = Object.Rect.LocalRect.Bottom - windowBottom;
        float spaceAbove = windowTop - Object.Rect.LocalRect.Top;
        bool opensAbove = spaceBelow < height + 2 * gap && spaceAbove > spaceBelow;
        float space = opensAbove ? spaceAbove : spaceBelow;

        float edge = opensAbove ? 1 : 0;
        List.AnchorMin = new(0, edge);
        List.AnchorMax = new(1, edge);
        List.Pivot = new(0.5f, 1 - edge);
        List.SizeDelta = new(0, Math.Min(height, space - 2 * gap));
        List.AnchoredPosition = new(0, opensAbove ? gap : -gap);
    }

    /// <summary>
    /// Draws the list in front of the rest of its window. If the list already has a higher sorting layer, it keeps that
    /// layer.
    /// </summary>
    void BringListToFront()
    {
        var listCanvas = List.Object.GetOrAddComponent<Canvas>();
        var surroundings = Object.GetComponentInParent<Canvas>().SortingCanvas;
        listCanvas.OverrideSorting = true;
        listCanvas.SortingLayer = Math.Max(listCanvas.SortingLayer, surroundings.SortingLayer);
        listCanvas.Order = surroundings.Order + 1;
    }

    void SelectOption(int index)
    {
        Value = index;
        if (IsOpen)
            Scroll.NormalizedPosition = new(0, 1 - _value / Math.Max(1f, _options.Length - 1));
    }

    public void OnKey(Key key)
    {
        if (key is Key.Up or Key.Down)
            SelectOption(_value + (key == Key.Up ? -1 : 1));
        else if (key is Key.Enter or Key.Space or Key.Escape)
            Close();
        PlayerInput.ConsumeKey(key); // While the list is open, keys must not affect anything else.
    }

    public void OnText(string text)
    {
        int found = Array.FindIndex(
            _options,
            option => option.StartsWith(text, StringComparison.CurrentCultureIgnoreCase)
        );
        if (found >= 0)
            SelectOption(found);
    }

    protected override void OnDisabled()
    {
        Close();
        // Hides the list here, because a disabled component does not receive OnFocusChanged(false).
        List.Object.SetActive(false);
        IsChosen = false;
        base.OnDisabled();
    }
}
