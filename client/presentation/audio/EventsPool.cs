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
        if ((TryDequeueStoppedEvent() ?? TryCreateEvent()) is not { } instance)
            return;
        TrySetPlayParameter(instance, parameter);
        if (transform)
        {
            instance.MoveTo(transform);
            if (isTrackingEnabled)
                instance.Follow(transform);
        }
        instance.Start();
        _events.Enqueue(instance);

        if (_givenInstances.Remove(instance, out var holder))
            holder.TryDisable(instance);
        if (wrapper == null)
            return;
        wrapper.Set(instance);
        _givenInstances[instance] = wrapper;
    }

    /// <summary>Removes all instances if their bank was unloaded.</summary>
    public void Cleanup()
    {
        if (!_events.TryPeek(out var oldest) || oldest.IsValid)
            return;
        _events.Clear();
        _givenInstances.Clear();
    }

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
