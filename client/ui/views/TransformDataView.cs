namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Registers an object in the window under a name from the data, such as an item's id. The tutorial, tooltips and
/// flying rewards find the object by this name.
/// </summary>
public class TransformDataView : AbstractDataView
{
    /// <summary>Another object. It is registered under the same name, followed by "_" and the postfix.</summary>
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

    /// <summary>Set by the list that contains this object.</summary>
    public Action<string, RectTransform> RegisterName;
    public Action<string> UnregisterName;

    protected override void Created()
    {
        _targetTransform = _targetTransform.OrNull() ?? Object.Rect;
        base.Created();
    }

    protected override void SetOutput(object obj)
    {
        _name = (string)obj ?? ""; // The list has unregistered the previous name.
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
        foreach (var target in _additionalTargets) // Has no effect if there is no name.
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
