namespace Korvo.App;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;

/// <summary>Binds the services of an object on the battlefield that is not a unit, such as a projectile.</summary>
/// <param name="position">The position at which the object appears.</param>
public class BattleEntityInstaller(SceneObject model, Vector3 position, BattleEntity battleEntity) : IInstaller
{
    protected SceneObject Model => model;

    public virtual void Install(Container container) => Install<ServerBattleEntity>(container, "BattleEntity");

    protected void Install<TEntity>(Container container, string name)
    {
        var rootObject = CreateRootObject(container, name);
        container.BindInstance(model.Transform);
        container.Bind<TEntity>().WithInterfaces().WithOwnInstance();
        // Everything that is not a unit counts as an enemy.
        container.BindInstance(TeamAttitude.Enemy);
        BindEntityData(container, rootObject);
        container.BindInstance(model.GetComponent<ServerProjectileFxBehaviour>());
        container.Bind<ServerProjectileMover>().WithInterfaces().Lazy();
    }

    /// <summary>
    /// Creates the object to which the container belongs, and makes it the parent of the model. Services receive this
    /// object as their SceneObject, but the model's Transform.
    /// </summary>
    protected SceneObject CreateRootObject(Container container, string name)
    {
        var rootObject = new SceneObject(name) { Container = container };
        container.AddTo(rootObject); // Disposes the container together with the object.
        model.Transform.SetParent(rootObject.Transform);

        // The model is older than the container, so its components get their services now. If one fails, the others
        // still work.
        container.RunAfterCreation(() =>
        {
            foreach (var component in model.GetComponentsInChildren<Component>())
                Faults.RunSafely(() => container.Inject(component), model.Name);
        });
        return rootObject;
    }

    protected void BindEntityData(Container container, SceneObject rootObject)
    {
        container.BindInstance(rootObject);
        container.BindInstance(position);
        container.BindInstance(battleEntity.Id, "Uid");
        container.BindInstance(battleEntity);
    }
}
