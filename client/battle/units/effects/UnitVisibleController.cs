namespace Korvo.Battle;

using Korvo.Engine;

/// <summary>Stands on an effect; while that lasts, one can see through the fighter on whom it is put.</summary>
public sealed class UnitVisibleController : Component
{
    /// <summary>The blend factors, by their numbers: the source's alpha, and what that leaves.</summary>
    int _srcBlend = 5,
        _dstBlend = 10;

    /// <summary>-0.5: half of him is left.</summary>
    float _alphaValue;

    UnitBaseShaderHelper _shading;

    protected override void OnEnabled()
    {
        _shading = Object.GetUp<UnitBaseShaderHelper>();
        _shading?.MakeInvisible(_srcBlend, _dstBlend, _alphaValue);
    }

    protected override void OnDisabled() => _shading.OrNull()?.MakeVisible();
}
