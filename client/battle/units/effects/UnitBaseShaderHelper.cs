namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Changes for a while how all parts of a fighter are shaded.</summary>
public sealed class UnitBaseShaderHelper : Component
{
    readonly List<MeshRenderer> _parts = [];
    RimLightController _rim;
    float _rimSeconds;

    /// <summary>Takes the place of a light that still shines.</summary>
    public void StartRimLight(RimLightController rim)
    {
        FindParts();
        (_rim, _rimSeconds) = (rim, 0);
        Frame();
    }

    public void SetInvisible(float sourceBlend, float destinationBlend, float alpha)
    {
        FindParts();
        Set("_SrcBlend", sourceBlend);
        Set("_DstBlend", destinationBlend);
        Set("_Alpha", alpha);
    }

    public void SetVisible() => SetInvisible(1, 0, 1);

    protected override void Frame()
    {
        if (_rim == null) return;
        _rimSeconds += Clock.Delta;
        bool isOver = _rimSeconds >= _rim.Duration;
        Set("_UseRimLight", isOver ? 0 : 1);
        foreach (var part in _parts)
            if (part) _rim.ApplyTo(part.Material, _rimSeconds);
        if (isOver) _rim = null;
    }

    void FindParts()
    {
        _parts.Clear();
        Object.GetDown(_parts);
    }

    void Set(string property, float value)
    {
        foreach (var part in _parts)
            if (part) part.Material.SetFloat(property, value);
    }
}
