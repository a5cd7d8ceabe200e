namespace Korvo.Battle;

using Korvo.Battle.Model;

/// <summary>The base of battle statuses that open a screen when they begin and the scene has loaded.</summary>
public abstract class BaseBattleStatus(RemoteBattleModel battleModel)
{
    public virtual void OnStatusStart() => battleModel.IsSceneLoaded.Subscribe(OnSceneLoadedChanged);

    public virtual void OnStatusEnd() => battleModel.IsSceneLoaded.Unsubscribe(OnSceneLoadedChanged);

    protected abstract void Show();

    void OnSceneLoadedChanged(bool isLoaded)
    {
        if (isLoaded && !battleModel.IsOver)
            Show();
    }
}
