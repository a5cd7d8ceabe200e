/*
 * Looks through the active windows on each tick and presses the confirming button of four kinds,
 * so a chain of start windows is worked off over successive ticks without any stored state.
 */
namespace Korvo.DevTools;

using Korvo.Engine;
using Korvo.UI;
using Korvo.UI.Screens;
using Korvo.UI.Window;

/// <summary>Confirms the windows that a new guest sees, so that the game reaches the town without a player.</summary>
public sealed class NewGuestAutomation : ITickable
{
    public void Tick() => ConfirmWindows();

    public static void ConfirmWindows()
    {
        // Each window matches at most one case, and windows of other types are left alone.
        foreach (var window in SceneObject.FindActiveComponents<BaseWindow>())
            switch (window)
            {
                case GdprPopupView terms:
                    terms.OkButton();
                    break;
                case LoginScreenView login:
                    login.SignInIfPossible();
                    break;
                case RemovedAccountInfoScreenView removed:
                    removed.RestoreIfPossible();
                    break;
                case DownloadInitialContentPopupView question:
                    question.StartDownload();
                    break;
            }
    }
}
