namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>The sparks of an item that is too hot.</summary>
public sealed class OverheatFxController
{
    readonly SceneObject _overheatFxRoot;
    readonly MeshRenderer _bar;
    readonly MeshRenderer _finalForm;
    readonly ParticleSystem[] _overheatFxs = [];

    /// <param name="overheatFxRoot">Null for an item without sparks.</param>
    public OverheatFxController(SceneObject overheatFxRoot, MeshRenderer bar, MeshRenderer finalForm)
    {
        _overheatFxRoot = overheatFxRoot;
        _bar = bar;
        _finalForm = finalForm;
        if (!overheatFxRoot)
            return;
        _overheatFxs = overheatFxRoot.GetComponentsInChildren<ParticleSystem>();
        HideOverheatFx();
    }

    public void ShowOverheatFx()
    {
        if (!_overheatFxRoot)
            return;
        _overheatFxRoot.SetActive(true);
        foreach (var effect in _overheatFxs)
            effect.Emits = true;
    }

    public void HideOverheatFx()
    {
        // The root stays active, so that the last sparks burn out.
        foreach (var effect in _overheatFxs)
            effect.Emits = false;
    }

    public void SetOverheatFxMesh(bool isBar)
    {
        foreach (var effect in _overheatFxs)
            effect.EmitFrom(isBar ? _bar : _finalForm);
    }
}
