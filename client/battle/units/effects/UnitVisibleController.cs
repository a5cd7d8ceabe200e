namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Part of an effect. While the effect lasts, the affected unit is transparent.</summary>
public sealed class UnitVisibleController : Component
{
    /// <summary>The blend factor of the source: its alpha.</summary>
    int _srcBlend = 5;

    /// <summary>The blend factor of the background: 1 minus the alpha of the source.</summary>
    int _dstBlend = 10;

    /// <summary>Changes the opacity of the unit: -0.5 leaves half of it.</summary>
    [Authored]
    float _alphaValue;

    UnitBaseShaderHelper _shading;

    protected override void OnEnabled()
    {
        _shading = Object.GetComponentInParent<UnitBaseShaderHelper>();
        _shading?.MakeInvisible(_srcBlend, _dstBlend, _alphaValue);
    }

    protected override void OnDisabled() => _shading.OrNull()?.MakeVisible();
}
