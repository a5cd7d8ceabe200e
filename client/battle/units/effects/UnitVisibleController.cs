namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Stands on an effect; while that lasts, one can see through the fighter on whom it is put.</summary>
public sealed class UnitVisibleController : Component
{
    /// <summary>The number of a blend factor: the source's alpha.</summary>
    int _srcBlend = 5;

    /// <summary>The number of a blend factor: what the source's alpha leaves.</summary>
    int _dstBlend = 10;

    /// <summary>-0.5: half of him is left.</summary>
    [Authored]
    float _alphaValue;

    UnitBaseShaderHelper _shading;

    protected override void OnEnabled()
    {
        _shading = Object.GetUp<UnitBaseShaderHelper>();
        _shading?.MakeInvisible(_srcBlend, _dstBlend, _alphaValue);
    }

    protected override void OnDisabled() => _shading.OrNull()?.MakeVisible();
}
