namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>Puts somebody of the tables into a scene: a citizen, a master, a monster.</summary>
public sealed class UnitFigure : Component
{
    /// <summary>The id of the look.</summary>
    string _unit;
    ModelType _modelType = ModelType.CityWalking;
    /// <summary>The trigger that the figure begins with; empty to stand idle.</summary>
    string _trigger = "";

    ModelLoader _modelLoader;
    ModelConstructor _modelConstructor;
    SpecialReactiveProperty<ClientConfigs> _clientConfigs;
    DummyLoader _loader;

    [Inject]
    void Construct(ModelLoader modelLoader, ModelConstructor modelConstructor, SpecialReactiveProperty<ClientConfigs> clientConfigs) =>
        (_modelLoader, _modelConstructor, _clientConfigs) = (modelLoader, modelConstructor, clientConfigs);

    protected override void Started()
    {
        _modelConstructor.GetUnitModelString(_unit, out string model, out _, lod: 0);
        _clientConfigs.Value.Units.TryGetUnit(_unit, out var unit);
        _loader = _modelLoader.GetModel(_modelType, unit?.AnimatorOverrideName, model, new InstantiationParameters(Transform), loaded =>
        {
            var moves = loaded.DummyObject.Get<AnimatorControllerLoader>();
            moves.OnControllerLoaded += () => moves.SetAnimatorTrigger(_trigger);
            moves.Initialize();
        });
    }

    protected override void Destroyed() => _loader?.ReleaseModel();
}
