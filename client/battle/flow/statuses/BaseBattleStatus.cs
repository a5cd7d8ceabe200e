namespace Korvo.Battle;

using Korvo.Battle.Model;

/// <summary>The base of battle statuses that open a screen when they begin and the scene has loaded.</summary>
public abstract class BaseBattleStatus(RemoteBattleModel battleModel)
{
    public virtual void OnStatusStart() => battleModel.IsSceneLoaded.Subscribe(SceneLoadedChanged);

    public virtual void OnStatusEnd() => battleModel.IsSceneLoaded.Unsubscribe(SceneLoadedChanged);

    protected abstract void Show();

    void SceneLoadedChanged(bool isLoaded)
    {
        if (isLoaded && !battleModel.IsOver)
            Show();
    }
}
