namespace Korvo.Battle;

using Korvo.Battle.Model;

/// <summary>A status of a battle that shows something, as soon as the scene is there to show it.</summary>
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
