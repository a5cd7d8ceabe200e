namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.City;

/// <summary>Makes the marked points of the city available to its own services and to the project.</summary>
public sealed class CityPivotsDataInstaller : Component, IInstaller
{
    SpecialReactiveProperty<CityPivotsData> _pivotReactive;

    [Inject]
    void Construct(SpecialReactiveProperty<CityPivotsData> pivotReactive) => _pivotReactive = pivotReactive;

    public void Install(Container container)
    {
        _pivotReactive.Value = SceneObject.FindActiveComponents<CityPivotsData>().FirstOrDefault();
        container.BindInstance(_pivotReactive.Value);
    }
}
