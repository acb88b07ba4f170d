/*
 * Registers console commands that move the player's figure, report on it, save or clear its data
 * and switch two settings of AvatarController. On start, the component hands one shared set of
 * command objects to VlxConsole, whose calls then arrive in Execute. The commands keep no state of
 * their own: they act on AvAvatar, AvatarData, UserInfo and AvatarController and answer through
 * WriteLine. Those that move the figure, or read its position or controller, check
 * AvAvatar.pObject first and report an error without it.
 */
using System.Globalization;

namespace Veltrix.Avatars;

/// <summary>Adds console commands for the player's figure.</summary>
public class AvatarConsoleCommands : Component
{
    private const string NO_ARGUMENTS = "ERROR: No agruments";
    private const string NO_AVATAR = "ERROR: Avatar not found";

    /// <summary>Created only once, so that reloading the scene adds no duplicates.</summary>
    private static readonly VlxConsole.Command[] All =
    [
        new ShowUserID(), new TeleportAvatarToObject(), new TeleportAvatarToPosition(), new GetAvatarPosition(), new SaveAvatarData(),
        new ClearAvatarParts(), new JoystickSetup(), new GetFlySpeedData(), new AvatarState(),
    ];

    protected override void OnStarted() => Array.ForEach(All, VlxConsole.AddCommand);

    /// <summary>Parses a number; invalid text counts as 0.</summary>
    private static float ReadNumber(string text) => StringUtil.Parse(text, 0f);

    /// <summary>
    /// The invariant culture keeps the decimal point a point on any system, so the commas only
    /// separate the coordinates: (1, 2.5, -3) becomes "(1.0, 2.5, -3.0)".
    /// </summary>
    private static string Format(Vector3 position) => string.Create(CultureInfo.InvariantCulture, $"({position.X:F1}, {position.Y:F1}, {position.Z:F1})");

    private sealed class ShowUserID() : VlxConsole.Command("UserID")
    {
        public override void Execute(List<string> args)
        {
            // Without a user instance the command prints nothing at all.
            if (UserInfo.pInstance is { } user)
            {
                WriteLine(user.UserID);
                EngineLog.Info(user.UserID);
            }
        }
    }

    private sealed class TeleportAvatarToObject() : VlxConsole.Command("TeleportAvatarObject")
    {
        public override string Help() => "Teleport Avatar Object <object name> [<distance>]";

        public override void Execute(List<string> args)
        {
            // The lookup runs before the checks, so the count must be tested here too, or args[0]
            // would throw on an empty list. A missing target is reported only after a missing
            // figure.
            SceneObject? target = args.Count == 0 ? null : Finder.ByName(args[0]);
            if (args.Count == 0)
            {
                WriteLine(NO_ARGUMENTS);
            }
            else if (AvAvatar.pObject == null)
            {
                WriteLine(NO_AVATAR);
            }
            else if (target == null)
            {
                WriteLine("ERROR: Can't find " + args[0]);
            }
            else if (!Utilities.FindPosNextToObject(out Vector3 position, target, args.Count > 1 ? ReadNumber(args[1]) : 0f))
            {
                WriteLine("ERROR: Can't find valid position near " + args[0]);
            }
            else
            {
                // The figure moves first, so that it turns towards the object from its new place.
                AvAvatar.TeleportTo(position);
                AvAvatar.Face(target);
                WriteLine("Avatar teleported to " + Format(position));
            }
        }
    }

    private sealed class TeleportAvatarToPosition() : VlxConsole.Command("TeleportAvatarPosition")
    {
        public override string Help() => "Teleport Avatar Position <float>,<float>,<float>";

        public override void Execute(List<string> args)
        {
            if (args.Count == 0)
            {
                WriteLine(NO_ARGUMENTS);
            }
            else if (AvAvatar.pObject == null)
            {
                WriteLine(NO_AVATAR);
            }
            else if (args[0].Split(',') is [var x, var y, var z])
            {
                // Exactly three pieces reach this line. "1,x,3" moves the figure to (1, 0, 3),
                // because unreadable text becomes 0, while "1,2" has two pieces and ends in the
                // error below.
                var position = new Vector3(ReadNumber(x), ReadNumber(y), ReadNumber(z));
                AvAvatar.TeleportTo(position);
                WriteLine("Avatar teleported to " + Format(position));
            }
            else
            {
                WriteLine("ERROR: Position must be defined as <float>,<float>,<float> with no spaces");
            }
        }
    }

    private sealed class GetAvatarPosition() : VlxConsole.Command("GetAvatarPosition")
    {
        public override void Execute(List<string> args) =>
            WriteLine(AvAvatar.pObject == null ? NO_AVATAR : "Avatar position " + Format(AvAvatar.GetPosition()));
    }

    private sealed class SaveAvatarData() : VlxConsole.Command("SaveAvatarData")
    {
        public override void Execute(List<string> args)
        {
            AvatarData.Save();
            // Printed as soon as Save returns; it says nothing about whether the data was stored.
            WriteLine("Save avatar data request posted.");
        }
    }

    private sealed class ClearAvatarParts() : VlxConsole.Command("ClearAvatarParts")
    {
        public override void Execute(List<string> args)
        {
            // The command doesn't call Save itself; that is left to AvatarData or to the
            // SaveAvatarData command.
            AvatarData.Clear();
            WriteLine("Avatar parts cleared");
        }
    }

    private sealed class JoystickSetup() : VlxConsole.Command("joyaim")
    {
        public override string Help() => "joyaim <on/off>";

        public override void Execute(List<string> args)
        {
            // The first word must be exactly "on" or "off", in lower case. Further words are
            // ignored, and with no word or another one the mode stays as it is and nothing is
            // printed.
            if (args is ["on" or "off", ..])
            {
                // The mode is static, so it can be switched while there is no figure.
                AvatarController.mAimControlMode = args[0] == "on";
                WriteLine(AvatarController.mAimControlMode ? "joyaim ON" : "joyaim OFF");
            }
        }
    }

    private sealed class GetFlySpeedData() : VlxConsole.Command("SpeedData")
    {
        public override string Help() => "Speed Data <on/off>";

        public override void Execute(List<string> args)
        {
            // The checks go from the arguments to the figure to its controller, since each later
            // step uses what the earlier one has ensured. A first word other than "on" or "off"
            // passes them all and is ignored without a message.
            if (args.Count == 0)
            {
                WriteLine("Error in command. Try help.");
            }
            else if (AvAvatar.pObject == null)
            {
                WriteLine("Error in getting Avatar Object");
            }
            else if (!AvAvatar.pObject.TryGet(out AvatarController? figure))
            {
                WriteLine("Error in getting Avatar Controller");
            }
            else if (args[0] is "on" or "off")
            {
                // Set on this controller object only, unlike the static aim mode of joyaim.
                figure.mDisplayFlyingData = args[0] == "on";
                WriteLine("Ferrun Speed Data Display " + (figure.mDisplayFlyingData ? "ON" : "OFF"));
            }
        }
    }

    /// <summary>
    /// Inside AvatarConsoleCommands this class hides the AvatarState type of the namespace, so the
    /// plain name means the command here, also in the list above.
    /// </summary>
    private sealed class AvatarState() : VlxConsole.Command("Avatarstate")
    {
        public override void Execute(List<string> args)
        {
            WriteLine($"Current State {AvAvatar.pState} SubState {AvAvatar.pSubState}");
            WriteLine($"Old State {AvAvatar.pPrevState}");
        }
    }
}
