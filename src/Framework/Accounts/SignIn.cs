namespace Veltrix.Accounts;

/// <summary>Stands for one user's time in the game. Calls carry it along: an answer that comes after the log-out is not the next user's.</summary>
internal sealed class SignIn;
