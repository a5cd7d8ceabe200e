namespace Korvo.Presentation;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.SceneManagment;
using Korvo.UI;

/// <summary>Makes another loaded scene the active one while a screen that needs it is open.</summary>
public sealed class ActiveSceneSwitchController(SceneManager sceneManager) : IInitializable, IDisposable
{
    /// <summary>The last screen that has opened completely.</summary>
    KorvoUIScreenNode _previousNode;

    public void Initialize() => Channel.AddHandler<EnterNodeMessage>(OnEnterNode);

    public void Dispose() => Channel.RemoveHandler<EnterNodeMessage>(OnEnterNode);

    void OnEnterNode(EnterNodeMessage message)
    {
        if (!message.IsScreenNode)
            return;

        var node = message.Node;
        // Switches back from the previous screen's scene: as soon as the new screen starts to open if it shows the
        // world, or when it has opened if it covers the world.
        bool isTimeToGoBack = !node.IsNeedSwitchActiveScene && message.isStarted != node.IsNeedHideMainCamera;
        if (message.isStarted && node.IsNeedSwitchActiveScene)
            SwitchActiveScene(node, node.SceneNameOnEnter, nameof(node.SceneNameOnEnter));
        else if (isTimeToGoBack && _previousNode is { IsNeedSwitchActiveScene: true } left)
            SwitchActiveScene(left, left.SceneNameOnExit, nameof(left.SceneNameOnExit));

        if (!message.isStarted)
            _previousNode = node;
    }

    void SwitchActiveScene(KorvoUIScreenNode node, string sceneName, string field)
    {
        if (!string.IsNullOrEmpty(sceneName))
            sceneManager.SetActiveScene(sceneName);
        else
            VantorLog.LogError(
                LogCategory.UI,
                $"Node {node.Name} have enabled IsNeedSwitchActiveScene but field {field} not filled"
            );
    }
}
