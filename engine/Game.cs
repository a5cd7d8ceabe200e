namespace Korvo.Engine;

/// <summary>The main loop, of which there is only one per process. Without a renderer, it draws nothing.</summary>
public sealed class Game : IDisposable
{
    static Game _running;

    /// <summary>The root container. Its services live as long as the game, and it ticks all other containers.</summary>
    public static Container GlobalContainer { get; set; }

    readonly IRenderer _renderer;

    public Game(IRenderer renderer = null)
    {
        if (_running != null)
            throw new InvalidOperationException("Another game is already running in this process.");
        _running = this;
        _renderer = renderer;
        ResetStatics();
    }

    /// <summary>Runs one frame.</summary>
    public void Step(TimeSpan elapsed)
    {
        Clock.BeginFrame(elapsed);
        PlayerInput.BeginFrame();
        AsyncServices.RunCallbacks();
        Scenes.ShowLoadedScenes();
        UiInput.ProcessEvents();

        Lifecycle.StartPending();
        for (int i = 0; i < Clock.FixedSteps; i++)
            Lifecycle.Fixed.InvokeAll();
        GlobalContainer?.Tick();
        Lifecycle.Frames.InvokeAll();
        Clock.RunTimersAndTweens();
        GlobalContainer?.LateTick();
        Lifecycle.LateFrames.InvokeAll();
        Mixer.Update();
        Prefs.WriteIfDue();

        UiLayout.UpdateLayout();
        if (_renderer != null)
            _renderer.Draw();
        else
            Graphic.ProcessChanges(onChanged: null); // Discards the changes, which only a renderer would need.
    }

    /// <summary>
    /// Removes everything that the game has created: scenes, containers, timers, tweens and loaded content. What the
    /// program has set up stays: the window, the content provider and the <see cref="AsyncServices"/>.
    /// </summary>
    public static void Clear()
    {
        GlobalContainer?.Dispose();
        GlobalContainer = null;
        ResetStatics();
    }

    /// <summary>Clears all static classes that contain a part of the running game. Add new ones here.</summary>
    static void ResetStatics()
    {
        Scenes.Reset(); // First, because the objects that it destroys still use the others.
        Lifecycle.Reset();
        Canvas.Reset();
        UiLayout.Reset();
        UiInput.Reset();
        Graphic.Reset();
        Physics.Reset();
        Device.Reset();
        PlayerInput.Reset();
        Clock.Reset();
        HttpCall.Reset();
        LayerNames.Reset();
        Channel.Reset();
        GameEventBuffer.Reset();
        View.Reset();
        ContentSystem.Reset();
        Material.Reset();
        Shadows.Reset();
        Mixer.Reset();
    }

    public void Dispose()
    {
        Clear();
        // Not a part of Clear, because a restart changes neither the window nor the position of the pointer.
        Device.ResetSize();
        PlayerInput.ResetPointer();
        UiInput.ResetPointer();
        Prefs.Flush();
        Faults.Reset();
        _running = null;
    }
}

/// <summary>Draws the scene tree, without changing it.</summary>
public interface IRenderer
{
    void Draw();
}
