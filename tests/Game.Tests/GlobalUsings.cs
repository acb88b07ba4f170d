// Beside these hold the framework's.
global using System.Linq;
global using Support;
global using Xunit;
