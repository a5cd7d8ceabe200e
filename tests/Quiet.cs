// Shows the client's console output only for tests that fail.
[assembly: CaptureConsole]
