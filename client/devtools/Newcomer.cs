namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.UI.Screens;
using Korvo.UI.Window;

/// <summary>
/// Answers what the start asks as a new guest would, so that the game comes to the town with nobody there.
/// </summary>
public sealed class Newcomer : ITickable
{
    public void Tick() => Answer();

    public static void Answer()
    {
        foreach (var terms in SceneObject.FindAll<GdprPopupView>())
            terms.OkButton();
        foreach (var login in SceneObject.FindAll<LoginScreenView>())
            login.EnterIfAsked();
        foreach (var removed in SceneObject.FindAll<RemovedAccountInfoScreenView>())
            removed.RestoreIfPossible();
        foreach (var question in SceneObject.FindAll<DownloadInitialContentPopupView>())
            question.StartDownload();
    }
}
