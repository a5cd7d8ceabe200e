namespace Korvo.Audio;

using Korvo.Engine;
using Korvo.Logging;

/// <summary>Plays one sound event, and reuses instances that have finished.</summary>
public sealed class EventsPool(EventReference eventReference)
{
    /// <summary>The instances in the order in which they were started.</summary>
    readonly Queue<Sound> _events = [];
    readonly Dictionary<Sound, AudioEventInstanceWrapper> _givenInstances = [];

    public void Play(
        Transform transform,
        PlayParameter parameter,
        bool isTrackingEnabled,
        AudioEventInstanceWrapper wrapper
    )
    {
        var instance = TryDequeueStoppedEvent() ?? TryCreateEvent();
        if (instance == null)
            return;

        // A reused instance keeps its last position and parameter. Each event is always played with them, or always
        // without.
        TrySetPlayParameter(instance, parameter);
        if (transform)
        {
            instance.MoveTo(transform);
            if (isTrackingEnabled)
                instance.Follow(transform);
        }
        instance.Start();
        _events.Enqueue(instance);

        // The previous user of the instance must not change the new sound.
        if (_givenInstances.Remove(instance, out var previousWrapper))
            previousWrapper.TryDisable(instance);
        if (wrapper != null)
        {
            wrapper.Set(instance);
            _givenInstances[instance] = wrapper;
        }
    }

    /// <summary>Removes all instances if their bank was unloaded.</summary>
    public void Cleanup()
    {
        // All instances come from the same bank, so one of them is enough for the check.
        if (!_events.TryPeek(out var oldest) || oldest.IsValid)
            return;

        _events.Clear();
        _givenInstances.Clear();
    }

    // Only checks the oldest instance, because it usually ends first.
    Sound TryDequeueStoppedEvent() => _events.TryPeek(out var oldest) && oldest.IsStopped ? _events.Dequeue() : null;

    Sound TryCreateEvent()
    {
        var instance = Mixer.CreateSound(eventReference);
        if (instance == null)
            VantorLog.LogImportant(LogCategory.RESOURCE_SYSTEM, "EventNotFoundException " + eventReference);
        return instance;
    }

    static void TrySetPlayParameter(Sound instance, PlayParameter parameter)
    {
        if (parameter == null)
            return;
        if (parameter.IsLabeled)
            instance.SetParameter(parameter.Name, parameter.Label);
        else
            instance.SetParameter(parameter.Name, parameter.Value);
    }
}
