namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Makes a place in the window known by a name from the data, such as an item's id: the tutorial, tooltips and flying
/// rewards find it there.
/// </summary>
public class TransformDataView : AbstractDataView
{
    /// <summary>A further place, known by the name and "_" and its postfix.</summary>
    public sealed class AdditionalTarget
    {
        [Authored]
        public string Postfix;

        [Authored]
        public RectTransform RectTransform;
    }

    [Authored]
    protected RectTransform _targetTransform;

    [Authored]
    List<AdditionalTarget> _additionalTargets = [];
    string _name = "";

    /// <summary>Set by whoever keeps the names of this part of the window.</summary>
    public Action<string, RectTransform> RegisterName;
    public Action<string> UnregisterName;

    protected override void Created()
    {
        _targetTransform = _targetTransform.OrNull() ?? Object.Rect;
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        _name = (string)obj ?? "";
        if (_name == "")
            return;
        RegisterName?.Invoke(_name, _targetTransform);
        foreach (var target in _additionalTargets)
            RegisterName?.Invoke($"{_name}_{target.Postfix}", target.RectTransform);
    }

    public virtual void UnregisterAllTransforms()
    {
        if (_name != "")
            UnregisterName?.Invoke(_name);
        foreach (var target in _additionalTargets)
            UnregisterName?.Invoke($"{_name}_{target.Postfix}");
        _name = "";
    }

    public void Clear()
    {
        UnregisterAllTransforms();
        RegisterName = null;
        UnregisterName = null;
    }

    protected override void Destroyed()
    {
        Clear();
        base.Destroyed();
    }
}
