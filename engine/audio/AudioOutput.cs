namespace Korvo.Engine;

using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>
/// Plays the mix of the <see cref="Mixer"/> on the audio device. The device is opened in the background, so that a slow
/// or missing sound system does not hold up the game. Without a device, the game is silent.
/// </summary>
public sealed unsafe class AudioOutput : IDisposable
{
    const int Channels = 2;
    const int BitsPerSample = 32;
    static readonly TimeSpan MaxShutdownTime = TimeSpan.FromSeconds(2);

    readonly Thread _openingThread;

    public AudioOutput()
    {
        _openingThread = new Thread(OpenDevice) { IsBackground = true, Name = "Speakers" };
        _openingThread.Start();
    }

    void OpenDevice()
    {
        SilenceAlsaErrors();
        Raylib.SetTraceLogLevel(TraceLogLevel.Error); // No warnings about a missing device. Also applies to the window.
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Console.Error.WriteLine("No sound device found. The game runs without sound.");
            return;
        }

        var stream = Raylib.LoadAudioStream(Mixer.SampleRate, BitsPerSample, Channels);
        Raylib.SetAudioStreamCallback(stream, &OnBufferNeeded);
        Raylib.PlayAudioStream(stream);
        Mixer.HasOutput = true;
    }

    // Each sample has a value for each channel.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnBufferNeeded(void* buffer, uint samples) =>
        Mixer.FillBuffer(new Span<float>(buffer, (int)samples * Channels));

    public void Dispose()
    {
        // Waits for the device only for this time. If it is still being opened, the thread ends with the program.
        if (!_openingThread.Join(MaxShutdownTime) || !Mixer.HasOutput)
            return;

        Mixer.HasOutput = false;
        Raylib.CloseAudioDevice();
    }

    [DllImport("libasound.so.2")]
    static extern int snd_lib_error_set_handler(delegate* unmanaged[Cdecl]<void> handler);

    // With this calling convention, the caller removes the arguments, so the method need not declare them.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void IgnoreAlsaError() { }

    /// <summary>On Linux, ALSA would print many errors to the console if there is no audio device.</summary>
    static void SilenceAlsaErrors()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            _ = snd_lib_error_set_handler(&IgnoreAlsaError);
        }
        catch (DllNotFoundException) { }
    }
}
