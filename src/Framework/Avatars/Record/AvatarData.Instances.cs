using System.Globalization;

namespace Veltrix.Avatars;

public partial class AvatarData
{
    public partial class InstanceInfo
    {
        /// <summary>Loaders of the assets that the figure wore before. They are released when the new assets are loaded.</summary>
        private readonly List<AssetLoader> mPreviousLoaders = [];

        /// <summary>Whether this is default data, used because the saved avatar data could not be loaded.</summary>
        internal bool pIsFallbackData { get; private set; }

        /// <summary>Returns the first part of a type, or null.</summary>
        public AvatarDataPart? FindPart(string inType)
        {
            foreach (AvatarDataPart part in mInstance?.Part ?? [])
            {
                if (part.IsType(inType))
                {
                    return part;
                }
            }
            return null;
        }

        /// <summary>Handles the responses to loading and saving the avatar data.</summary>
        public void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            if (!inEvent.IsFinal())
            {
                return;
            }
            if (inType == AvatarService.SET_AVATAR)
            {
                mSaveCount--;
                OnSaved(isSaved: inObject is SetAvatarResult);
            }
            else if (inType == AvatarService.GET_AVATAR_BY_USER_ID)
            {
                ReceiveAvatarData(inEvent, inObject as AvatarData);
            }
            else if (inType == AvatarService.GET_AVATAR && this == pInstanceInfo)
            {
                ReceiveAvatarData(inEvent, inObject as AvatarData);
                if (UserInfo.pInstance is { } user)
                {
                    DataCache.Set(user.UserID + CACHE_KEY_SUFFIX, mInstance);
                    AvatarData.ServiceEventHandler(AvatarService.GET_AVATAR_BY_USER_ID, ServiceEvent.COMPLETE, 1f, mInstance, user.UserID);
                }
            }
        }

        /// <summary>Loads the assets in the avatar data, and dresses the figure in them.</summary>
        public void LoadBundlesAndUpdateAvatar()
        {
            VlxDebug.Assert(mAvatar != null, "LoadBundlesAndUpdateAvatar -- AVATAR REFERENCe iS NULL!");
            if (mLoading)
            {
                VlxDebug.LogError("ERROR: ATTEMPTING TO START A LOAD ON AN INSTANCE THAT IS CURRENTLY LOADING!");
                return;
            }
            MarkAsLoading();
            OnLoadBundlesAndUpdateAvatar();
        }

        public void BundleLoadEventHandler(AssetLoader? inLoader, ResourceLoadEvent inEvent, float inProgress, object? userData)
        {
            // An earlier load that was replaced by a newer one is ignored.
            if (inEvent.IsFinal() && inLoader == mBundleLoader)
            {
                Dress();
                ReleasePreviousLoaders();
            }
        }

        /// <summary>Whether the avatar data has the current version, or at least its major number.</summary>
        public bool CheckVersion(bool majorOnly) =>
            FindPart(VERSION_PART_TYPE) is { Offsets.Length: > 0 } part
                && part.GetVersion() is var version
                && version.X == VERSION.X
                && (majorOnly || version == VERSION);

        public void SetVersion(Vector3 inVersion) => FindPart(VERSION_PART_TYPE)?.SetVersion(inVersion);

        public Vector3 GetVersion() => FindPart(VERSION_PART_TYPE)?.GetVersion() ?? default;

        /// <summary>Releases everything that was loaded for the figure. Responses that are still pending are ignored.</summary>
        public void Release()
        {
            mLoading = mTexturesReady = false;
            foreach (string textureURL in (ReadOnlySpan<string>)[mMoodTextureURL, mCountryTextureURL])
            {
                if (textureURL.Length > 0)
                {
                    ResourceManager.Unload(textureURL, false);
                }
            }
            mMoodTextureURL = mCountryTextureURL = "";
            UnloadBundleData();
        }

        public void UnloadBundleData()
        {
            ReleasePreviousLoaders();
            mBundleLoader?.Unload(DATA_LOCATION);
            mBundleLoader = null;
            mAssetsToDownload.Clear();
            mCustomAvatarState?.RemoveAllTextureProperty();
        }

        /// <summary>Writes the names of all assets in the avatar data to the log.</summary>
        public void DumpData()
        {
            EngineLog.Info(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> Begin Dump <<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<");
            foreach (AvatarDataPart part in mInstance?.Part ?? [])
            {
                Array.ForEach(part.Geometries ?? [], static name => EngineLog.Info("================>>>>> PART GEO: " + name));
                Array.ForEach(part.Textures ?? [], static name => EngineLog.Info("================>>>>> PART TEX: " + name));
                Array.ForEach(part.Offsets ?? [], static offset =>
                    EngineLog.Info(string.Create(CultureInfo.InvariantCulture, $"================>>>>> PART OFF: {offset.X},{offset.Y}")));
            }
            EngineLog.Info(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> End Dump <<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<");
        }

        internal void MarkAsLoading()
        {
            mLoading = true;
            mBundlesReady = mTexturesReady = false;
        }

        internal void OnLoadBundlesAndUpdateAvatar()
        {
            if (AvAvatar.pObject == null)
            {
                AvAvatar.SpawnAvatar();
            }
            if (this == pInstanceInfo && mAvatar == null)
            {
                mAvatar = AvAvatar.pObject;
            }
            if (mInstance is null && !mMergeWithDefault)
            {
                VlxDebug.Log("WEB SERVICE CALL GetAvatarData RETURNED NO DATA!!!");
                mInstance = new AvatarData(VERSION);
                mLoading = false;
                mBundlesReady = true;
                return;
            }
            mInstance ??= CreateDefault(Gender.Unknown);
            // New players have only the version part. They get the default parts of their gender.
            bool isNewPlayer = mInstance.Part is not { Length: > 1 };
            if (mMergeWithDefault && !isNewPlayer)
            {
                Merge(mInstance, CreateDefault(Gender.Unknown));
            }
            if (isNewPlayer || !CheckVersion(majorOnly: true))
            {
                MakeDefault(mInstance);
            }
            LoadBundles();
        }

        /// <summary>Keeps the assets of a single part loaded until the figure is dressed again.</summary>
        internal void KeepLoaded(AssetLoader loader) => mPreviousLoaders.Add(loader);

        /// <summary>Loads the assets in the avatar data.</summary>
        private void LoadBundles()
        {
            AddBundles(mInstance!, mAssetsToDownload);
            if (mAssetsToDownload.Count == 0)
            {
                VlxDebug.Log("WEB SERVICE CALL GetAvatarData SHOWS NO DOWNLOAD!!");
                Dress();
                return;
            }
            if (mBundleLoader is not null)
            {
                mPreviousLoaders.Add(mBundleLoader);
            }
            mBundleLoader = new AssetLoader();
            mBundleLoader.Load([.. mAssetsToDownload], DATA_LOCATION, BundleLoadEventHandler, dontDestroy: true);
        }

        private void ReleasePreviousLoaders()
        {
            mPreviousLoaders.ForEach(static loader => loader.Unload(DATA_LOCATION));
            mPreviousLoaders.Clear();
        }

        private void ReceiveAvatarData(ServiceEvent result, AvatarData? avatarData)
        {
            if (!mLoading)
            {
                return;
            }
            avatarData = MergeEarlierChanges(avatarData, isLoaded: result != ServiceEvent.ERROR);
            pIsFallbackData = result == ServiceEvent.ERROR;
            if (pIsFallbackData)
            {
                VlxDebug.LogError("WEB SERVICE CALL GetAvatarData FAILED!!!");
            }
            mInitializedFromPreviousSave = avatarData is not null;
            mInstance = avatarData;
            if (mInstance is null)
            {
                mInstance = CreateDefault(Gender.Unknown);
                // Once this is saved, the server uses the player's user name as display name.
                mInstance.SetUserNameToDisplayName = true;
            }
            OnLoadBundlesAndUpdateAvatar();
        }

        /// <summary>Dresses the figure after all loads have ended. Missing assets are left out.</summary>
        private void Dress()
        {
            mBundlesReady = mTexturesReady = true;
            mLoading = false;
            UpdateAvatar();
            if (this == pInstanceInfo)
            {
                SetDontDestroyOnBundles(true);
            }
            if (mSave)
            {
                mSave = false;
                Save();
            }
        }
    }
}
